import { computed, ref } from 'vue'
import { useForm } from '@/components/form/useForm'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { usePayment } from '@/kernel_module/pay/usePayment'
import { cardid } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'
import { useOrderAddress } from './useOrderAddress'
import { useOrderCoupons } from './useOrderCoupons'

/** The order of one product: what it takes with it, what must be true of it, and its way to the gateway. */
export function useOrder(follow: () => unknown) {
  const {
    id: productId,
    discountPrice = '',
    collageId,
    isOriginal,
    shareStuId = '',
    activity,
  } = usePageOptions()
  const isFree = !(Number(discountPrice) > 0)

  const { pay, activate } = usePayment()
  const { coupons, chosen: coupon, payable, load: loadCoupons } = useOrderCoupons(productId, discountPrice)
  const { address, load: loadAddress } = useOrderAddress()
  /** Some products are sold under the buyer's real name alone. */
  const isEleFlag = ref(false)
  const isPaid = ref(false)

  async function loadEleFlag() {
    const answer = await getAction(globel.checkEleFlag, { productId })
    isEleFlag.value = String(answer?.isEleFlag) === '1'
  }

  /** What has been paid for stays as it was paid for. */
  const load = () =>
    isPaid.value ? undefined : Promise.all([!activity && loadCoupons(), loadEleFlag(), loadAddress()])

  const order = () => ({
    productId,
    stuCouponId: coupon.value?.stuCouponId ?? '',
    stuAddressId: address.value?.id ?? '',
    collageId,
    isOriginal,
    shareStuId,
  })

  const form = useForm({
    values: { chooseType: false, stuRealName: '', stuIdNumber: '' },
    rules: [
      ['chooseType', '请阅读购买协议'],
      ['stuRealName', '请填写姓名', ({ stuRealName }) => !isEleFlag.value || !!stuRealName],
      ['stuIdNumber', '请填写身份证号码', ({ stuIdNumber }) => !isEleFlag.value || !!stuIdNumber],
      ['stuIdNumber', cardid('')[1], ({ stuIdNumber }) => !isEleFlag.value || cardid(stuIdNumber)[0]],
    ],
    refusals: { stuIdNumber: '身份证' },
    async send({ stuRealName: idName, stuIdNumber: idCard }) {
      if (isPaid.value) return
      if (isEleFlag.value) await getAction(globel.saveStuIdMsg, { idName, idCard })
      isPaid.value = await (isFree ? activate(order()) : pay(order()))
      if (isPaid.value) await follow()
    },
  })

  const saved = computed(() => coupon.value?.discountPrice ?? 0)
  return {
    form,
    load,
    isFree,
    isPaid,
    isEleFlag,
    coupons,
    coupon,
    address,
    price: discountPrice,
    saved,
    payable,
  }
}
