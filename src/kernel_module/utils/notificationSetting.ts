import { isAllowed, openSettings } from '@/phone/permission'
import { showModal } from '@/phone/screen'

/** Whoever has closed notifications to the app misses lessons and answers: offers the way to the phone's settings. */
export async function notificationSetting(): Promise<void> {
  if (await isAllowed('notifications')) return
  const { confirm } = await showModal({
    title: '通知权限开启提醒',
    content: '您还没有开启通知权限，无法接受到消息通知，是否前往设置？',
  })
  if (confirm) await openSettings('notifications')
}
