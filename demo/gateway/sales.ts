/** Flash sales, and products that pay a commission for sharing. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway } from '../lib/gateway'
import { saleOf } from '../school/flashSales'
import { productAsked } from './products'
import { saleRecord } from './products/promoted'

/**
 * Both handlers spread the common sale record first, so the fields written after it win over
 * fields of the same name. A paused product stays readable and only changes its `state`.
 */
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
    return { ...saleRecord(call, product), state: flag(!product.isPaused) }
  },
})
