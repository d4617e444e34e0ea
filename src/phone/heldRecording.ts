import { ref } from 'vue'
import { isNative } from './device'
import { showToast } from './screen'
import { useRecorder, type Recording } from './sound'

/** Sliding up this far (px) discards the recording. */
const AWAY = 50
const SHORTEST = 1000

/** Records while a finger rests on a button (`v-held`). Sliding up discards the recording. */
export function useHeldRecording(keep: (recording: Recording) => unknown) {
  const recorder = useRecorder()
  const isRecording = ref(false)
  const willDrop = ref(false)
  /** where the finger came down; undefined while none is down */
  let start: { y: number } | undefined

  async function press({ isPrimary, clientY, pointerId, currentTarget }: PointerEvent) {
    if (start || !isPrimary) return
    const own = (start = { y: clientY })
    // Keeps sending this finger's events to the button, wherever it moves.
    ;(currentTarget as Element).setPointerCapture(pointerId)
    try {
      await recorder.start()
    } catch (error) {
      console.info('no microphone', error)
      const remedy = isNative() ? '请在系统设置中允许本应用使用' : '请检查麦克风和浏览器的权限'
      return showToast({ title: `无法使用麦克风，${remedy}` })
    }
    // If the phone asked for permission first, the user has released the button to answer.
    if (start === own) isRecording.value = true
  }

  function move({ isPrimary, clientY }: PointerEvent) {
    if (start && isPrimary && isRecording.value) willDrop.value = start.y - clientY >= AWAY
  }

  function cancel() {
    start = undefined
    isRecording.value = false
    willDrop.value = false
    recorder.cancel()
  }

  async function release({ isPrimary }: PointerEvent) {
    if (!start || !isPrimary) return
    // The button was released before the recorder had started: nothing was recorded.
    if (!isRecording.value || willDrop.value) return cancel()
    start = undefined
    isRecording.value = false
    const recording = await recorder.stop()
    if (!recording) return
    if (recording.duration < SHORTEST) showToast({ title: '说话时间太短' })
    else await keep(recording)
    URL.revokeObjectURL(recording.tempFilePath)
  }

  return { isRecording, willDrop, press, move, release, cancel }
}
