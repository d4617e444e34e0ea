import { frameOf } from '@/phone/canvas'
import { topPage } from '@/phone/pages'
import { upload } from '../api/common'
import { kindOf } from '../tools/failure'
import { log } from '../tools/log'

/** The page on top shows a video: its picture at this moment. */
function findVideo(): HTMLVideoElement {
  const videos = document.querySelectorAll<HTMLVideoElement>(`[data-page="${topPage.value?.id}"] video`)
  const shown = [...videos].find(({ videoWidth }) => videoWidth)
  if (!shown) throw new Error('There is no picture yet.')
  return shown
}

/**
 * Hands over the address of the picture that the page's video shows, at the gateway or, without an upload, on the phone.
 * Where there is none, nobody is called. Settles when it is done.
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
