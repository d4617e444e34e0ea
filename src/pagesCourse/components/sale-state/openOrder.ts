import type { SaleDetail } from '@/kernel_module/api/paths'
import { $goto } from '@/kernel_module/tools/pages/page'
import { pack } from '@/kernel_module/utils/util'

interface OrderFields {
  /** what the order page asks for */
  discountPrice?: number | string
  originalPrice?: number | string
  /** whose link led to it */
  shareStuId: string
}

/** The order page of something sold; visitors come there by way of the login. */
export function openOrder(sale: SaleDetail, more: OrderFields): void {
  const { id, wxAddGroup, delivery, issue, type } = sale
  const [name, coverImgUrl] = [sale.name, sale.coverImgUrl ?? ''].map(pack)
  $goto('CONFIRMORDER', { id, name, coverImgUrl, wxAddGroup, delivery, issue, type, ...more })
}
