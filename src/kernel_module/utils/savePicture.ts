import { environment } from '@brand/environment'
import { saveImageToAlbum } from '@/phone/album'
import { askPermission, openSettings } from '@/phone/permission'
import { hideLoading, showLoading, showModal, showToast } from '@/phone/screen'
import { log } from '../tools/log'

/** Saves a drawn picture to the album; whoever has closed the album to the app is shown where to open it. */
export async function savePicture(filePath: string, thanks = '保存成功'): Promise<void> {
  if (!filePath) return showToast({ title: '保存失败' })
  if (!(await askPermission('writePhotosAlbum'))) {
    const { confirm } = await showModal({
      content: `"${environment.displayName}"需要保存图片或视频的权限`,
    })
    return confirm ? openSettings('writePhotosAlbum') : undefined
  }
  showLoading({ title: '正在保存图片...', mask: true })
  const isSaved = await saveImageToAlbum(filePath).then(
    () => true,
    (error) => log.warn('picture not saved', error),
  )
  hideLoading()
  showToast(isSaved ? { title: thanks, icon: 'success' } : { title: '保存失败' })
}
