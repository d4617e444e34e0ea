// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createSound, useRecorder } from './sound'

/**
 * Replaced on each `getUserMedia` call. `recorder.start()` gets that far before its first await,
 * so a test can call `allow()` right after it.
 */
let allow = () => {}
const microphone = { stop: vi.fn() }
/** Ends the recording as if the microphone had been removed. */
let breakOff = () => {}

beforeEach(() => {
  const stream = { getTracks: () => [microphone] }
  const getUserMedia = () => new Promise((resolve) => (allow = () => resolve(stream)))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  // This recorder never delivers data, so recordings are empty blobs. A second `stop` does
  // nothing, so `onstop` runs once.
  vi.stubGlobal(
    'MediaRecorder',
    class {
      static isTypeSupported = () => true
      state = 'inactive'
      onstop = () => {}
      start() {
        this.state = 'recording'
        breakOff = () => this.stop()
      }
      stop() {
        if (this.state === 'inactive') return
        this.state = 'inactive'
        this.onstop()
      }
    },
  )
})
afterEach(() => {
  vi.unstubAllGlobals()
  // The tests share this mock, and two of them expect exactly one call.
  microphone.stop.mockClear()
})

test("a headset can't continue a sound that was stopped, or whose page is closed", async () => {
  const audio = new Audio()
  // A constructor that returns an object makes `new Audio()` yield it, so the test holds the very
  // element that `createSound` uses. An arrow function can't be called with `new`.
  vi.stubGlobal('Audio', function () {
    return audio
  })
  const page = effectScope()
  const sound = page.run(() => createSound())!
  // Closing the page comes last, because a scope can be stopped only once, whereas a stopped sound
  // can start again.
  for (const end of [() => sound.stop(), () => page.stop()]) {
    await sound.start({ src: '/lesson.mp3' })
    expect(audio.src).toContain('/lesson.mp3')
    end()
    // Browsers continue a paused sound by themselves, as long as it has a file.
    expect(audio.hasAttribute('src')).toBe(false)
  }
})

test('a recording that is stopped before the microphone opens still ends', async () => {
  const recorder = effectScope().run(useRecorder)!
  void recorder.start()
  // `stop` takes the pending promise and waits for it, so the recording finishes as soon as
  // `allow()` opens the microphone.
  const recording = recorder.stop()
  allow()
  expect(await recording).toMatchObject({ tempFilePath: expect.stringContaining('blob:') })
  expect(microphone.stop).toHaveBeenCalledOnce()
  expect(await recorder.stop()).toBeUndefined()
})

test('a recording is kept when the headset that recorded it is switched off', async () => {
  const recorder = effectScope().run(useRecorder)!
  const started = recorder.start()
  allow()
  await started
  // The recorder is already inactive when `stop` is called, which then skips stopping it and still
  // builds the file.
  breakOff()
  expect(await recorder.stop()).toMatchObject({ tempFilePath: expect.stringContaining('blob:') })
})

test('the microphone closes with the page', async () => {
  const page = effectScope()
  const recorder = page.run(useRecorder)!
  const started = recorder.start()
  allow()
  await started
  page.stop()
  // Disposing the scope calls `cancel`, which nobody awaits, so the tracks stop a little later.
  await vi.waitFor(() => expect(microphone.stop).toHaveBeenCalledOnce())
})
