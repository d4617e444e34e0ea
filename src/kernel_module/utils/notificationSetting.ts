import { askPermission, isAllowed, isUndecided, openSettings } from '@/phone/permission'
import { showModal } from '@/phone/screen'

/**
 * Learners without notifications miss lessons and answers. The first time, the system asks for permission. If the user
 * has denied it, the app offers to open the phone's settings.
 */
export async function notificationSetting(): Promise<void> {
  if (await isUndecided('notifications')) return void (await askPermission('notifications'))
  if (await isAllowed('notifications')) return
  const { confirm } = await showModal({
    title: '通知权限开启提醒',
    content: '您还没有开启通知权限，无法接受到消息通知，是否前往设置？',
    isOfApp: true,
  })
  if (confirm) await openSettings('notifications')
}
