/*
 * Chains the held-button recorder, the mp3 conversion and the upload around one ref, `unsent`. A
 * finished recording replaces what was there and goes straight to `send`, which clears the ref
 * only after `done` has returned.
 */
import { onScopeDispose, shallowRef, watch } from 'vue'
import { underOverlay } from '@/kernel_module/api/api'
import { upload } from '@/kernel_module/api/common'
import { useBusy } from '@/kernel_module/tools/calls/sending'
import { useHeldRecording } from '@/phone/heldRecording'
import { asMp3, loadEncoder } from '@/phone/mp3'
import type { Recording } from '@/phone/sound'

/**
 * Records while a button is held, and uploads the recording as mp3. If that fails, it stays in `unsent`, for another
 * attempt with `send`.
 */
export function useVoiceUpload(done: (url: string, seconds: number) => void) {
  const unsent = shallowRef<Recording>()
  const { isBusy: isUploading, run } = useBusy()

  function drop(): void {
    if (unsent.value) URL.revokeObjectURL(unsent.value.tempFilePath)
    unsent.value = undefined
  }
  onScopeDispose(drop)

  const send = () =>
    run(async () => {
      // Assigned before the upload starts, so after a failed upload `unsent` holds the mp3 instead
      // of the raw recording.
      const { tempFilePath, duration } = (unsent.value = await underOverlay(asMp3(unsent.value!)))
      const { url } = await upload({ filePath: tempFilePath })
      // Milliseconds become whole seconds, rounded down: 7900 gives 7.
      done(url, Math.trunc(duration / 1000))
      drop()
    })

  const held = useHeldRecording((recording) => {
    drop()
    unsent.value = recording
    return send()
  })
  watch(held.isRecording, (isRecording) => isRecording && loadEncoder())

  return { ...held, unsent, isUploading, send, drop }
}
