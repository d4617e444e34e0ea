// @vitest-environment happy-dom
import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { showToast } from '@/phone/screen'
import { useHeldRecording } from './useHeldRecording'

/**
 * Vitest hoists `vi.mock` above this constant. That works because the factory reads `recorder`
 * only once `useRecorder` is called.
 */
const recorder = { start: vi.fn(), stop: vi.fn(), cancel: vi.fn() }
vi.mock('@/phone/sound', () => ({ useRecorder: () => recorder }))
vi.mock('@/phone/screen')

const keep = vi.fn()
const finger = (clientY: number) =>
  ({ isPrimary: true, clientY, pointerId: 1, target: { setPointerCapture() {} } }) as unknown as PointerEvent

/**
 * Puts the finger down at 400 and hands out the promise of `press` unawaited, so that a test can
 * act while the recorder is still starting.
 */
function hold() {
  const held = effectScope().run(() => useHeldRecording(keep))!
  return { ...held, pressed: held.press(finger(400)) }
}

// Sets the default results again, since two tests replace them. 2400 is above the minimum of 1000.
beforeEach(() => {
  vi.clearAllMocks()
  recorder.start.mockResolvedValue(undefined)
  recorder.stop.mockResolvedValue({ tempFilePath: 'blob:1', duration: 2400 })
})

// From 400, a move to 340 is 60 px up, past the limit of 50, and 380 is only 20, which takes the
// cancelling back.
it.each([
  ['kept when the finger has come back before it lets go', [340, 380], 1],
  ['thrown away when it lets go far up', [340], 0],
])('what was said is %s', async (_, moves, times) => {
  const { pressed, move, release, recording } = hold()
  await pressed
  moves.forEach((y) => move(finger(y)))
  await release()
  expect(keep).toHaveBeenCalledTimes(times)
  expect(recorder.cancel).toHaveBeenCalledTimes(1 - times)
  expect(recording.value).toBe(false)
})

// `release` comes before `start` resolves, so it only clears the finger's position. `press` then
// finds none and cancels the recorder.
it('does not record with nobody holding the button', async () => {
  let allow = () => {}
  recorder.start.mockReturnValue(new Promise<void>((resolve) => (allow = resolve)))
  const { pressed, release, recording } = hold()
  // The finger was needed for the phone's question.
  await release()
  allow()
  await pressed
  expect(recording.value).toBe(false)
  expect(recorder.cancel).toHaveBeenCalled()
})

it('keeps nothing that is shorter than a second', async () => {
  recorder.stop.mockResolvedValue({ tempFilePath: 'blob:1', duration: 900 })
  const { pressed, release } = hold()
  await pressed
  await release()
  expect(keep).not.toHaveBeenCalled()
  expect(showToast).toHaveBeenCalledWith({ title: '说话时间太短' })
})
