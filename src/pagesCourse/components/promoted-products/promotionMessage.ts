import type { PromotedProduct } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { currentUser } from '@/kernel_module/tools/session'
import { getShareUrl } from '@/kernel_module/utils/busUtils'
import { getCurPath } from '@/kernel_module/utils/util'

/** What a friend gets: the product, and by whom it came; before one is chosen, the page itself. */
export function promotionMessage({ id, name, type, coverImgUrl }: Partial<PromotedProduct> = {}) {
  const sharer = currentUser().id
  const page = getCurPath()
  const query = { ...page?.query, recommendId: sharer, shareStuId: sharer }
  if (!id) return getShareUrl(REG_TYPE.shop, '', '', '', page?.route, query)
  const route = Number(type) === REG_TYPE.shop ? $mRoutesConfig.ShopDetails : $mRoutesConfig.DISTRIBUTION
  return getShareUrl(REG_TYPE.shop, id, name, coverImgUrl, route, { ...query, id })
}
