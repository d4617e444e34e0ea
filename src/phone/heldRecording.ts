import { ref } from 'vue'
import { isNative } from './device'
import { showToast } from './screen'
import { useRecorder, type Recording } from './sound'

/** So far up the finger says "no", px. */
const AWAY = 50
const SHORTEST = 1000

/** Records as long as a finger rests on a button (`v-held`); it slides up to throw the recording away. */
export function useHeldRecording(keep: (recording: Recording) => unknown) {
  const recorder = useRecorder()
  const isRecording = ref(false)
  const willDrop = ref(false)
  /** where the finger came down; nothing while none rests there */
  let start: { y: number } | undefined

  async function press({ isPrimary, clientY, pointerId, currentTarget }: PointerEvent) {
    if (start || !isPrimary) return
    const own = (start = { y: clientY })
    // Wherever the finger goes, the button hears of it.
    ;(currentTarget as Element).setPointerCapture(pointerId)
    try {
      await recorder.start()
    } catch (error) {
      console.info('no microphone', error)
      const remedy = isNative() ? '请在系统设置中允许本应用使用' : '请检查麦克风和浏览器的权限'
      return showToast({ title: `无法使用麦克风，${remedy}` })
    }
    // To answer the phone's question about the microphone, the finger has let go.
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
    // Nothing has been said before the recorder was there.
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
