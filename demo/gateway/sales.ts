/** What is sold for a time: flash sales, and what brings a commission to those who share it. */
import { type Call, gateway } from '../lib/gateway'
import { saleOf } from '../school/flashSales'
import type { Product } from '../school/products'
import { productAsked, productRecord } from './products'

function saleRecord(call: Call, product: Product) {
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

export default gateway({
  'getFlashSale/:id': (call) => {
    const product = productAsked(call)
    return {
      ...saleRecord(call, product),
      leftNum: saleOf(product).left,
      spikePrice: product.price,
    }
  },
  'getDistributionSale/:id': (call) => {
    const product = productAsked(call)
    return { ...saleRecord(call, product), state: product.isPaused ? '0' : '1' }
  },
})
