// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { useHeldRecording } from './heldRecording'
import { showToast } from './screen'

/**
 * Drives `useHeldRecording` with made-up fingers and a mocked recorder, and checks whether a
 * recording is kept, dropped or refused. Tests hold back the promises of `start` and `stop` to act
 * while the recorder is still busy. The mocks are shared, so they are reset before each test.
 */
const recorder = { start: vi.fn(), stop: vi.fn(), cancel: vi.fn() }
// Vitest moves this above the imports, so `recorder` may only be read inside the inner function,
// which runs later.
vi.mock('./sound', () => ({ useRecorder: () => recorder }))
vi.mock('./screen')

const keep = vi.fn()
const finger = (clientY: number, isPrimary = true) =>
  ({
    isPrimary,
    clientY,
    pointerId: 1,
    currentTarget: { setPointerCapture() {} },
  }) as unknown as PointerEvent

/**
 * `pressed` is the promise of `press`, not awaited here, so that a test can lift the finger before
 * the recorder has started.
 */
function hold() {
  const held = effectScope().run(() => useHeldRecording(keep))!
  return { ...held, pressed: held.press(finger(400)) }
}

beforeEach(() => {
  vi.clearAllMocks()
  // Clearing the calls doesn't bring these defaults back after a test has set its own promises.
  recorder.start.mockResolvedValue(undefined)
  recorder.stop.mockResolvedValue({ tempFilePath: 'blob:1', duration: 2400 })
})

it.each([
  ['kept when the finger slides back before it is lifted', [340, 380], 1],
  ['discarded when the finger is lifted far up', [340], 0],
])('a recording is %s', async (_, moves, times) => {
  const { pressed, move, release, isRecording } = hold()
  await pressed
  // From 400, a move to 340 is 60 px up and passes the limit of 50; 380 is only 20 px up and takes
  // that back. `release` goes by the last move, not by its own position.
  moves.forEach((y) => move(finger(y)))
  await release(finger(400))
  expect(keep).toHaveBeenCalledTimes(times)
  expect(recorder.cancel).toHaveBeenCalledTimes(1 - times)
  expect(isRecording.value).toBe(false)
})

it("a second finger doesn't affect the recording", async () => {
  const { pressed, press, move, release, isRecording, willDrop } = hold()
  await pressed
  await press(finger(400, false))
  move(finger(100, false))
  await release(finger(100, false))
  expect([isRecording.value, willDrop.value]).toEqual([true, false])
  expect(recorder.start).toHaveBeenCalledOnce()
})

it("doesn't record if the button was released while the phone asked for permission", async () => {
  let allow = () => {}
  recorder.start.mockReturnValue(new Promise<void>((resolve) => (allow = resolve)))
  const { pressed, release, isRecording } = hold()
  // The user needed the finger to answer the permission dialog.
  await release(finger(400))
  allow()
  await pressed
  expect(isRecording.value).toBe(false)
  expect(recorder.cancel).toHaveBeenCalled()
})

it("doesn't start another recording while the last one is being finished", async () => {
  let finish = () => {}
  recorder.stop.mockReturnValue(new Promise<void>((resolve) => (finish = resolve)))
  const { pressed, press, release, isRecording } = hold()
  await pressed
  // Not awaited: `release` runs as far as `recorder.stop()` and has already set `isEnding` when
  // the next press comes.
  const released = release(finger(400))
  await press(finger(400))
  expect(isRecording.value).toBe(false)
  finish()
  await released
  await press(finger(400))
  expect(isRecording.value).toBe(true)
})

it.each([
  ['is too short', 950, 900, 0, '说话时间太短'],
  ['lost the microphone at once', 16_000, 900, 0, '录音中断了，请重新录制'],
  ['lost the microphone later', 16_000, 2400, 1, '录音中断过，只录下前2秒'],
])('says if a recording %s', async (_, heldFor, duration, times, title) => {
  // Must come before the press, because `heldFor` is the difference of two `Date.now()` readings.
  // 950 - 900 = 50 ms missing is normal; 16000 - 2400 = 13600 ms is over 1000, so the microphone
  // was lost.
  vi.useFakeTimers()
  recorder.stop.mockResolvedValue({ tempFilePath: 'blob:1', duration })
  const { pressed, release } = hold()
  await pressed
  vi.advanceTimersByTime(heldFor)
  await release(finger(400))
  vi.useRealTimers()
  expect(keep).toHaveBeenCalledTimes(times)
  expect(showToast).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title }))
})
