import { computed, ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { ProductCoupon } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { isYes } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'
import { lessCoupon } from './amounts'

export const isFit = (coupon: ProductCoupon) => isYes(coupon.isFit)

/** The coupons that a learner has for a product, those that fit first, and the one they take. */
export function useOrderCoupons(productId: string, price: string) {
  const options = usePageOptions('CONFIRMORDER')
  const coupons = usePageContent(async () => {
    const all = await getAction(globel.getProductCoupons, { productId })
    return all?.length ? [...all.filter(isFit), ...all.filter((coupon) => !isFit(coupon))] : null
  })
  const chosenId = ref('')
  /** The chosen coupon stays when the page only loads again, unless it can't be used any more. */
  const chosen = computed({
    get: () => coupons.data.value?.find((coupon) => coupon.stuCouponId === chosenId.value && isFit(coupon)),
    set: (coupon) => (chosenId.value = coupon?.stuCouponId ?? ''),
  })
  /** As the gateway gives it; without a coupon nothing is worked out. */
  const payable = computed(() => (chosen.value ? lessCoupon(price, chosen.value.discountPrice) : price))

  let addressId = options.addressId
  function load() {
    // With another address, the choice begins anew.
    if (addressId !== options.addressId) chosen.value = undefined
    addressId = options.addressId
    return coupons.refresh()
  }
  return { coupons, chosen, payable, load }
}
