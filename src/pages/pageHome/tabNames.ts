import { TAB_BAR } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'

/** The school's own names for the tabs, or the default ones. */
export function tabNames() {
  const given = Array.isArray($store.user.tabBar) ? $store.user.tabBar : []
  return Object.entries(TAB_BAR).map(([key, { index, default: usual }]) => ({
    key,
    index,
    text: given.find(({ navigationType }) => navigationType === key)?.navigationName || usual,
  }))
}
