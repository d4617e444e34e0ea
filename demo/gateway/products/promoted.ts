import type { Call } from '../../lib/gateway'
import type { Product } from '../../school/products'
import { instant, now } from '../../school/time'
import { productRecord } from '../products'

export function saleRecord(call: Call, product: Product) {
  const { startTime = '', endTime } = product.period ?? {}
  return {
    ...productRecord(call, product),
    isStart: startTime <= now() ? '1' : '0',
    leftTime: endTime && instant(endTime),
    wxAddGroup: 1,
  }
}
