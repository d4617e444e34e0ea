import { ref } from 'vue'
import { upload } from '@/kernel_module/api/common'
import { log } from '@/kernel_module/tools/log'
import { useSending } from '@/kernel_module/tools/sending'
import { showToast } from '@/phone/screen'
import { useRecorder, type Recording } from '@/phone/sound'

/** How far up (px) the finger goes to throw a take away. */
const AWAY = 50
const SHORTEST = 1000

/** A spoken answer, recorded for as long as a button is held, and uploaded when it is let go. */
export function useTake() {
  const recorder = useRecorder()
  const isRecording = ref(false)
  const willDrop = ref(false)
  const uploadUrl = ref('')
  const { isSending: isUploading, run } = useSending()
  let finger: { id: number; y: number } | undefined

  async function press(event: PointerEvent) {
    if (uploadUrl.value) return showToast({ title: '已上传录音，请选择【撤回】或者【提交】' })
    if (finger || !event.isPrimary || isUploading.value) return
    const own = { id: event.pointerId, y: event.clientY }
    finger = own
    // Wherever the finger goes, the button hears of it.
    ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
    willDrop.value = false
    try {
      await recorder.start()
      if (finger === own) isRecording.value = true
    } catch (error) {
      if (finger === own) finger = undefined
      log.warn('no microphone', error)
      showToast({ title: '无法使用麦克风，请在系统设置中允许本应用使用' })
    }
  }

  function move({ pointerId, clientY }: PointerEvent) {
    if (isRecording.value && finger?.id === pointerId) willDrop.value = finger.y - clientY >= AWAY
  }

  function end(): void {
    finger = undefined
    isRecording.value = false
  }

  function drop({ pointerId }: PointerEvent) {
    if (finger?.id !== pointerId) return
    end()
    recorder.cancel()
  }

  async function release(event: PointerEvent) {
    if (finger?.id !== event.pointerId) return
    // Nothing has been said before the recorder was there.
    if (!isRecording.value || willDrop.value) return drop(event)
    end()
    const take = await recorder.stop()
    if (take) await keep(take)
  }

  async function keep({ duration, tempFilePath }: Recording) {
    if (duration < SHORTEST) showToast({ title: '说话时间太短' })
    else await run(async () => (uploadUrl.value = (await upload({ filePath: tempFilePath })).url))
    URL.revokeObjectURL(tempFilePath)
  }

  return { press, move, release, drop, isRecording, willDrop, isUploading, uploadUrl }
}
