import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { getShareUrl } from '@/kernel_module/utils/busUtils'

/** Index of the home page's learning tab, where the practice starts. */
export const LEARNING_TAB = 3

/** Link that invites a friend to practise. */
export function shareMessage() {
  const { id } = $store.user.userInfo
  return getShareUrl(REG_TYPE.default, '', '每日一练', '', $mRoutesConfig.PAGE_HOME, {
    index: LEARNING_TAB,
    recommendId: id,
    shareStuId: id,
  })
}
