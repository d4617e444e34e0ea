import { showModal, showToast } from '@/phone/screen'
import { hasWechat } from '@/phone/shell'
import { getWechatProfile } from '@/phone/wechat'
import { postAction } from '../../api/api'
import { globel } from '../../api/globel'
import { $store } from '../../store'
import { log } from '../../tools/log'

const QUESTION = {
  title: '授权提示',
  content: '生成海报需要账号授权，是否进行授权？',
  confirmText: '授权',
}

async function takeProfile(): Promise<void> {
  const { nickName, avatarUrl: photo } = await getWechatProfile()
  // An empty field would blank the learner's own.
  if (!nickName) throw new Error('WeChat knows no name.')
  await postAction(globel.MODIFYWEIXINUSERINFO, { nickName, ...(photo && { photo }) })
}

/** Without WeChat there is none to take over: then a poster does without. */
export const lacksNickName = () => hasWechat() && !$store.user.userInfo.nickName

/**
 * A poster says who shares it: whoever has no name yet is asked to take over that of WeChat. The question stays until
 * that has worked or is given up, and as long as the poster is wanted; answers whether the poster can go on.
 */
export async function ensureNickName(isWanted: () => boolean): Promise<boolean> {
  while (isWanted() && lacksNickName()) {
    const { confirm } = await showModal(QUESTION)
    if (!confirm) return false
    const isTaken = await takeProfile().then(
      () => true,
      (error) => log.info('no profile', error),
    )
    if (!isTaken) continue
    showToast({ title: '更新成功', icon: 'success' })
    // The poster reads name and photo from the record.
    await $store.user.GetUserInfo().catch((error) => log.warn('profile not read', error))
    break
  }
  return isWanted()
}
