import { computed, shallowRef } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ProductCoupon } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pageContent'
import { lessCoupon } from './amounts'

export const isFit = (coupon: ProductCoupon) => String(coupon.isFit) === '1'

/** The coupons that a learner has for a product, those that fit first, and the one they take. */
export function useOrderCoupons(productId: string, price: string) {
  const content = usePageContent(() => getAction(globel.getProductCoupons, { productId }), { empty: [] })
  const chosen = shallowRef<ProductCoupon>()

  const coupons = computed(() => {
    const all = content.data.value ?? []
    return [...all.filter(isFit), ...all.filter((coupon) => !isFit(coupon))]
  })
  /** As the gateway gives it; without a coupon nothing is worked out. */
  const payable = computed(() => (chosen.value ? lessCoupon(price, chosen.value.discountPrice) : price))

  function load() {
    chosen.value = undefined
    return content.refresh()
  }
  return { coupons, chosen, payable, load }
}
