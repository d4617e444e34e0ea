/*
 * Builds the fields that pages for promotions share, by adding the start and end from saleOf to
 * those of productRecord. A single flag for shipped products fills both `delivery` and `issue`.
 */
import { flag } from '../../../src/kernel_module/utils/util/flag'
import type { Call } from '../../lib/gateway'
import { saleOf } from '../../school/flashSales'
import type { Product } from '../../school/products'
import { productRecord } from '../products'

/** The fields that all pages for promotions need. */
export function saleRecord(call: Call, product: Product) {
  const { isStarted, end } = saleOf(product)
  const isShipped = flag(!!product.isShipped)
  return {
    ...productRecord(call, product),
    isStart: flag(isStarted),
    leftTime: end,
    wxAddGroup: flag(true),
    delivery: isShipped,
    issue: isShipped,
  }
}
