import { showToast } from '@/phone/screen'
import { shareToWechat, type WechatScene } from '@/phone/wechat'
import { log } from '../tools/log'

/** Sends a drawn picture to a WeChat chat or to Moments, tells the user how it went, and answers whether it did. */
export async function sharePicture(filePath: string, scene?: WechatScene): Promise<boolean> {
  if (!filePath) {
    showToast({ title: '保存失败' })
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
