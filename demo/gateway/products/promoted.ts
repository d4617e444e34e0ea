import type { Call } from '../../lib/gateway'
import { saleOf } from '../../school/flashSales'
import type { Product } from '../../school/products'
import { productRecord } from '../products'

/** What the pages of all promotions read. */
export function saleRecord(call: Call, product: Product) {
  const { isStarted, end } = saleOf(product)
  const isShipped = product.isShipped ? '1' : '0'
  return {
    ...productRecord(call, product),
    isStart: isStarted ? '1' : '0',
    leftTime: end,
    wxAddGroup: 1,
    delivery: isShipped,
    issue: isShipped,
  }
}
