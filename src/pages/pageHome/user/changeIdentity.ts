import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { showToast } from '@/phone/screen'
import { setStorage } from '@/phone/storage'
import { tabNames } from '../tabNames'

/** "0": learner, "2": teacher, "1" and "3": other staff */
export type Identity = '0' | '1' | '2' | '3'

const TEACHER_TABS = [
  { index: 0, text: '课表' },
  { index: 1, text: '学情' },
]

/** Leaves time to read the toast. */
const HOME_AFTER = 500

/** Staff can also use the app as learners. The home page restarts, because each identity has its own tabs and chats. */
export function changeIdentity(identity: Identity): void {
  const { user } = $store
  user.SET_currentIdentity(identity)
  if (identity === '0' || identity === '2') user.SET_LAST_ROUTE({})
  setStorage('allConversation', [])
  user.SET_IM_LOGIN(false)
  user.SET_TABBAR_CONFIG(
    identity === '2' ? TEACHER_TABS : tabNames().map(({ index, text }) => ({ index, text })),
  )
  showToast({ title: '切换身份成功' })
  const isAwaited = whileAwaited()
  setTimeout(() => isAwaited() && $mRouter.redirectTo({ route: $mRoutesConfig.PERSON }), HOME_AFTER)
}
