import { computed, ref } from 'vue'
import { log } from '@/kernel_module/tools/log'
import { showToast } from '@/phone/screen'
import { useRecorder, type Recording } from '@/phone/sound'

/** So far up the finger says "no", px. */
const AWAY = 50
const SHORTEST = 1000

/** Records as long as a finger rests on the button; it slides up to throw the recording away. */
export function useHeldRecording(keep: (recording: Recording) => unknown) {
  const recorder = useRecorder()
  const recording = ref(false)
  const willStop = ref(false)
  const recordTis = computed(() => (willStop.value ? '松开手指 取消录音' : '手指点击 取消录音'))
  /** where the finger came down; nothing while none rests there */
  let start: number | undefined

  async function press({ isPrimary, clientY, pointerId, target }: PointerEvent) {
    if (!isPrimary || recording.value) return
    start = clientY
    ;(target as Element).setPointerCapture(pointerId)
    try {
      await recorder.start()
    } catch (reason) {
      log.info('no microphone', reason)
      return showToast({ title: '请允许使用麦克风' })
    }
    // To answer the phone's question about the microphone, the finger has let go.
    if (start === undefined) return recorder.cancel()
    recording.value = true
  }

  function move({ clientY }: PointerEvent) {
    if (recording.value && start !== undefined) willStop.value = start - clientY >= AWAY
  }

  function cancel() {
    start = undefined
    recording.value = false
    willStop.value = false
    recorder.cancel()
  }

  async function release() {
    start = undefined
    if (!recording.value) return
    if (willStop.value) return cancel()
    recording.value = false
    const recorded = await recorder.stop()
    if (!recorded) return
    if (recorded.duration < SHORTEST) return showToast({ title: '说话时间太短' })
    await keep(recorded)
  }

  return { recording, willStop, recordTis, press, move, release, cancel }
}
