import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ProductCoupon } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { isYes } from '@/kernel_module/utils/util'
import { lessCoupon } from './amounts'

export const isFit = (coupon: ProductCoupon) => isYes(coupon.isFit)

/** The learner's coupons for a product, usable ones first, and the chosen one. */
export function useOrderCoupons(productId: string, price: string) {
  const coupons = usePageContent(async () => {
    const all = await getAction(globel.getProductCoupons, { productId })
    return all?.length ? [...all.filter(isFit), ...all.filter((coupon) => !isFit(coupon))] : null
  })
  const chosenId = ref('')
  /** The choice survives a reload unless the coupon has become unusable. */
  const chosen = computed({
    get: () => coupons.data.value?.find((coupon) => coupon.stuCouponId === chosenId.value && isFit(coupon)),
    set: (coupon) => (chosenId.value = coupon?.stuCouponId ?? ''),
  })
  /** Without a coupon, the gateway's own price stays as it is. */
  const payable = computed(() => (chosen.value ? lessCoupon(price, chosen.value.discountPrice) : price))

  return { coupons, chosen, payable }
}
