import { TAB_BAR } from '@/kernel_module/common/baseInfo'
import { $store } from '@/kernel_module/store'

/** The names that the organisation gave its tabs; those that it did not name keep their usual ones. */
export function tabNames() {
  const given = Array.isArray($store.user.tabBar) ? $store.user.tabBar : []
  return Object.entries(TAB_BAR).map(([key, { index, default: usual }]) => ({
    key,
    index,
    text: given.find(({ navigationType }) => navigationType === key)?.navigationName || usual,
  }))
}
