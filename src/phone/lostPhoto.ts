import type { RestoredListenerEvent } from '@capacitor/app'
import { saveImageToAlbum } from './album'
import { showModal } from './screen'

/**
 * Android may close the app while the camera covers it, and delivers the photo at the next start. The page that asked for
 * it is gone, so the photo goes to the album.
 */
export async function keepPhoto({ pluginId, data }: RestoredListenerEvent): Promise<void> {
  if (pluginId !== 'Camera' || !data?.webPath) return
  const isSaved = await saveImageToAlbum(data.webPath).then(
    () => true,
    (error: unknown) => console.warn('photo not saved', error),
  )
  const outcome = isSaved ? '照片已保存到相册，您可以从相册中选择它' : '照片没有保存，请重新拍照'
  await showModal({ content: `您拍照时，手机关闭了本应用。${outcome}。`, showCancel: false })
}
