// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useRecorder } from './sound'

let allow = () => {}
const microphone = { stop: vi.fn() }

beforeEach(() => {
  const stream = { getTracks: () => [microphone] }
  const getUserMedia = () => new Promise((resolve) => (allow = () => resolve(stream)))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  vi.stubGlobal(
    'MediaRecorder',
    class {
      static isTypeSupported = () => true
      onstop = () => {}
      start() {}
      stop() {
        this.onstop()
      }
    },
  )
})
afterEach(() => {
  vi.unstubAllGlobals()
  microphone.stop.mockClear()
})

test('a finger lifted before the microphone opens still ends the recording', async () => {
  const recorder = effectScope().run(useRecorder)!
  void recorder.start()
  const recording = recorder.stop()
  allow()
  expect(await recording).toMatchObject({ tempFilePath: expect.stringContaining('blob:') })
  expect(microphone.stop).toHaveBeenCalledOnce()
  expect(await recorder.stop()).toBeUndefined()
})

test('the microphone closes with the page', async () => {
  const page = effectScope()
  const recorder = page.run(useRecorder)!
  const started = recorder.start()
  allow()
  await started
  page.stop()
  await vi.waitFor(() => expect(microphone.stop).toHaveBeenCalledOnce())
})
