import { showModal, showToast } from '@/phone/screen'
import { getWechatProfile, hasWechatProfile } from '@/phone/wechat'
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
  // An empty name would overwrite the learner's own.
  if (!nickName) throw new Error('WeChat knows no name.')
  await postAction(globel.MODIFYWEIXINUSERINFO, { nickName, ...(photo && { photo }) })
}

/** Where there is no name to import, posters don't require one. */
export const lacksNickName = () => hasWechatProfile() && !$store.user.userInfo.nickName

/**
 * Posters show the sharer's name. If the learner has none, the app offers to import it from WeChat, and asks again
 * after a failure. Resolves with whether to continue with the poster.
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
    // The poster reads name and photo from the user's record.
    await $store.user.GetUserInfo().catch((error) => log.warn('profile not read', error))
    break
  }
  return isWanted()
}
