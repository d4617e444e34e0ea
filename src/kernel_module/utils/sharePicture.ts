import { showToast } from '@/phone/screen'
import { canSharePictures, shareToWechat, type WechatScene } from '@/phone/wechat'
import { log } from '../tools/log'
import { savePicture } from './savePicture'

/** The label of the button below a picture. */
export function sharingName(scene?: WechatScene): string {
  if (!canSharePictures()) return '保存图片'
  return scene === 'WXSceneSession' ? '分享给好友' : '分享朋友圈'
}

/**
 * Shares a picture to a WeChat chat or to Moments. A toast tells the result, which is also returned. Where pictures can't
 * be shared, it saves them.
 */
export async function sharePicture(filePath: string, scene?: WechatScene): Promise<boolean> {
  if (!filePath) {
    showToast({ title: '保存失败' })
    return false
  }
  if (!canSharePictures()) {
    await savePicture(filePath)
    return false
  }
  const isShared = await shareToWechat({ scene, imageUrl: filePath }).then(
    () => true,
    (error) => {
      log.info('picture not shared', error)
      return false
    },
  )
  showToast({ title: isShared ? '分享成功' : '分享失败' })
  return isShared
}
