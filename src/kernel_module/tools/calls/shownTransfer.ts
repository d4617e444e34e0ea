/*
 * Runs one transfer so that it can be ended from outside. The overlay entry, "back" and the
 * caller's own signal lead to the same abort, which rejects `cancelled` and so ends the wait even
 * if `start` ignores its signal. However the race ends, `finally` takes back the handler, the
 * listener and the entry in `screen.transfers`.
 */
import { reactive } from 'vue'
import type { Progress } from '@/phone/http'
import { interceptBack } from '@/phone/pages'
import { screen, type Transfer } from '@/phone/screen'
import { Failure } from '../failure'
import { underOverlay, type Overlay } from './gatewayCall'

export interface TransferWay {
  signal?: AbortSignal
  onProgress?: (progress: Progress) => void
}

/**
 * Uploads or downloads a file under the loading overlay, which shows the progress. Its button cancels, and so does
 * "back": otherwise the file would open on top of another page.
 */
export async function shownTransfer<T>(
  { isQuiet, signal, onProgress }: TransferWay & { isQuiet?: boolean },
  start: (way: TransferWay) => Promise<T>,
  overlay?: Overlay,
): Promise<T> {
  if (isQuiet) return start({ signal, onProgress })

  const control = new AbortController()
  const shown: Transfer = reactive({ progress: 0, cancel: () => control.abort() })
  const way: TransferWay = {
    signal: control.signal,
    onProgress(step) {
      shown.progress = step.progress
      onProgress?.(step)
    },
  }
  // This must listen before `follow` can run below: an abort fires its event at once, and a later
  // listener would leave the promise pending.
  const cancelled = new Promise<never>((_, reject) => {
    control.signal.addEventListener('abort', () => reject(new Failure('ended')))
  })
  const follow = () => control.abort()
  signal?.addEventListener('abort', follow)
  // A signal that was aborted before this call fires no further event.
  if (signal?.aborted) follow()
  screen.transfers.push(shown)
  const release = interceptBack(() => {
    shown.cancel()
    return true
  })
  try {
    return await underOverlay(Promise.race([cancelled, start(way)]), overlay)
  } finally {
    release()
    signal?.removeEventListener('abort', follow)
    screen.transfers = screen.transfers.filter((other) => other !== shown)
  }
}
