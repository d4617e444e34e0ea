import { ref } from 'vue'
import { isNative } from './device'
import { showToast } from './screen'
import { useRecorder, type Recording } from './sound'

/** Sliding up this far (px) discards the recording. */
const AWAY = 50
const SHORTEST = 1000
/** If this much (ms) is missing, the microphone was lost: a headset was switched off, or the phone rang. */
const MISSING = 1000

/**
 * Records while a finger rests on a button (`v-held`). Sliding up discards the recording. `keep` takes it over, and
 * revokes its URL in the end.
 */
export function useHeldRecording(keep: (recording: Recording) => unknown) {
  const recorder = useRecorder()
  const isRecording = ref(false)
  const willDrop = ref(false)
  /** where the finger came down, and when the recording began; undefined while no finger is down */
  let start: { y: number; time: number } | undefined
  /** From the release until `keep` has the recording. Another one would get lost during its upload. */
  let isEnding = false

  async function press({ isPrimary, clientY, pointerId, currentTarget }: PointerEvent) {
    if (start || isEnding || !isPrimary) return
    const own = (start = { y: clientY, time: 0 })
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
    if (start !== own) return
    own.time = Date.now()
    isRecording.value = true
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
    const heldFor = Date.now() - start.time
    start = undefined
    isRecording.value = false
    isEnding = true
    const recording = await recorder.stop().finally(() => (isEnding = false))
    if (!recording) return
    const { tempFilePath, duration } = recording
    const isCut = heldFor - duration > MISSING
    if (duration < SHORTEST) {
      showToast({ title: isCut ? '录音中断了，请重新录制' : '说话时间太短' })
      return URL.revokeObjectURL(tempFilePath)
    }
    if (isCut) showToast({ title: `录音中断过，只录下前${Math.trunc(duration / 1000)}秒`, duration: 4000 })
    await keep(recording)
  }

  return { isRecording, willDrop, press, move, release, cancel }
}
