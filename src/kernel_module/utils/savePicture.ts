import { environment } from '@brand/environment'
import { ALBUM_CLOSED, saveImageToAlbum } from '@/phone/album'
import { askPermission, openSettings } from '@/phone/permission'
import { hideLoading, showLoading, showModal, showToast } from '@/phone/screen'
import { kindOf } from '../tools/failure'
import { log } from '../tools/log'

async function offerSettings(): Promise<void> {
  const { confirm } = await showModal({ content: `"${environment.displayName}"需要保存图片或视频的权限` })
  if (confirm) await openSettings('writePhotosAlbum')
}

/** Saves a picture to the album. If the user has denied access, the app offers to open the phone's settings. */
export async function savePicture(filePath: string, thanks = '保存成功'): Promise<void> {
  if (!filePath) return showToast({ title: '保存失败' })
  if (!(await askPermission('writePhotosAlbum'))) return offerSettings()
  showLoading({ title: '正在保存图片...', mask: true })
  try {
    await saveImageToAlbum(filePath)
    showToast({ title: thanks, icon: 'success' })
  } catch (error) {
    // Some phones only ask for permission while saving.
    if ((error as { code?: string }).code === ALBUM_CLOSED) return void offerSettings()
    if (kindOf(error) === 'refused') return
    log.warn('picture not saved', error)
    showToast({ title: '保存失败' })
  } finally {
    hideLoading()
  }
}
