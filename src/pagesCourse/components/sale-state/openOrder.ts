import type { SaleDetail } from '@/kernel_module/api/paths'
import { $goto } from '@/kernel_module/common/router'
import { pack } from '@/kernel_module/utils/util'

interface OrderFields {
  /** shown on the order page */
  discountPrice?: number | string
  originalPrice?: number | string
  /** id of the learner whose link led here */
  shareStuId: string
}

/** Opens a product's order page. Visitors sign in first. */
export function openOrder(sale: SaleDetail, more: OrderFields): void {
  const { id, wxAddGroup, delivery, issue, type } = sale
  const [name, coverImgUrl] = [sale.name, sale.coverImgUrl ?? ''].map(pack)
  $goto('CONFIRMORDER', { id, name, coverImgUrl, wxAddGroup, delivery, issue, type, ...more })
}
