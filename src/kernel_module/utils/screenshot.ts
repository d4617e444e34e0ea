import { frameOf } from '@/phone/canvas'
import { topPage } from '@/phone/pages'
import { upload } from '../api/common'
import { kindOf } from '../tools/failure'
import { log } from '../tools/log'

/** Finds the video on the top page. */
function findVideo(): HTMLVideoElement {
  const videos = document.querySelectorAll<HTMLVideoElement>(`[data-page="${topPage.value?.id}"] video`)
  const shown = [...videos].find(({ videoWidth }) => videoWidth)
  if (!shown) throw new Error('There is no picture yet.')
  return shown
}

/**
 * Takes a picture of the page's video and passes its URL to `callback`: at the gateway, or on the phone if `isUploaded`
 * is false. Doesn't call it if that fails. Resolves either way.
 */
export async function screenshot(callback?: (address: string) => void, isUploaded = true): Promise<void> {
  try {
    const filePath = await frameOf(findVideo())
    const address = isUploaded ? (await upload({ filePath, isQuiet: true })).url : filePath
    callback?.(address)
  } catch (reason) {
    if (kindOf(reason) === 'fault') log.info('no picture of the video', reason)
  }
}
