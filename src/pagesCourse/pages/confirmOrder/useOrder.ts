import { computed, ref, watch } from 'vue'
import { useForm } from '@/components/form/useForm'
import { getAction } from '@/kernel_module/api/api'
import type { Order } from '@/kernel_module/api/common'
import { globel } from '@/kernel_module/api/globel'
import { $goto } from '@/kernel_module/common/router'
import { usePayment } from '@/kernel_module/pay/usePayment'
import { ask, repeatable } from '@/kernel_module/tools/calls/sendOnce'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { cardid, isYes } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'
import { useOrderAddress } from './useOrderAddress'
import { useOrderCoupons } from './useOrderCoupons'

interface Buyer {
  stuRealName: string
  stuIdNumber: string
}

/** The order of one product: its address, coupon and checks, and the payment. */
export function useOrder(next: () => unknown) {
  const {
    id: productId = '',
    discountPrice = '',
    collageId,
    isOriginal,
    shareStuId = '',
    activity,
    delivery,
    issue,
  } = usePageOptions('CONFIRMORDER')
  const isFree = !(Number(discountPrice) > 0)
  const isShipped = isYes(delivery) && isYes(issue)

  const { pay, activate, isPaid } = usePayment({ next })
  const { coupons, chosen: coupon, payable } = useOrderCoupons(productId, discountPrice)
  const { address, load: loadAddress } = useOrderAddress(isShipped)
  /** Some products can only be bought with the buyer's real name and ID number. */
  const isEleFlag = ref(false)

  /** If the backend doesn't say, the order goes on without a name. */
  const loadEleFlag = () =>
    ask(async () => {
      const answer = await getAction(globel.checkEleFlag, { productId })
      isEleFlag.value = isYes(answer?.isEleFlag)
    })

  /** An order needs these: whether a real name is required, and the address if something is shipped. */
  let needed: Promise<unknown>[] = []
  const askNeeded = () =>
    (needed = [loadEleFlag(), isShipped ? loadAddress() : loadAddress().catch(() => {})])

  /** Retries what failed to load. If it fails again, this rejects after a toast, and nothing is ordered. */
  async function awaitNeeded() {
    const answers = await Promise.allSettled(needed)
    if (answers.some(({ status }) => status === 'rejected')) await Promise.all(askNeeded())
  }

  /** Once paid, the order keeps its coupon and address. */
  const load = () => isPaid.value || Promise.all([...askNeeded(), !activity && coupons.refresh()])

  const order = (): Order => ({
    productId,
    stuCouponId: coupon.value?.stuCouponId ?? '',
    stuAddressId: address.value?.id ?? '',
    collageId,
    isOriginal,
    shareStuId,
  })

  const form = useForm({
    values: { chooseType: false, stuRealName: '', stuIdNumber: '', stuAddressId: '' },
    rules: [
      ['chooseType', '请阅读购买协议'],
      ['stuRealName', '请填写姓名', ({ stuRealName }) => !isEleFlag.value || !!stuRealName.trim()],
      ['stuIdNumber', '请填写身份证号码', ({ stuIdNumber }) => !isEleFlag.value || !!stuIdNumber],
      ['stuIdNumber', cardid('')[1], ({ stuIdNumber }) => !isEleFlag.value || cardid(stuIdNumber)[0]],
    ],
    refusals: { stuIdNumber: '身份证' },
    send,
    // The payment itself prevents double orders; the other requests are safe to repeat.
    proof: repeatable,
  })

  let wasAskedForAddress = false
  watch(address, (chosen) => {
    form.values.stuAddressId = chosen?.id ?? ''
    if (chosen) wasAskedForAddress = false
  })

  const chooseAddress = () => $goto('SHOPADDRESS', { id: address.value?.id, isSkip: 1 })

  /** A learner who returns from the address list without choosing one may still pay. */
  function mustChooseAddress(): boolean {
    if (!isShipped || address.value || wasAskedForAddress) return false
    wasAskedForAddress = true
    form.complain('stuAddressId', '未填写收货地址')
    chooseAddress()
    return true
  }

  async function send({ stuRealName: idName, stuIdNumber: idCard }: Buyer): Promise<void> {
    const isAwaited = whileAwaited()
    await awaitNeeded()
    if (isPaid.value || !form.check() || !isAwaited() || mustChooseAddress()) return
    if (isEleFlag.value) await getAction(globel.saveStuIdMsg, { idName, idCard })
    // The learner left during the request: don't order.
    if (!isAwaited()) return
    // A coupon can cover the whole price.
    await (Number(payable.value) > 0 ? pay : activate)(order())
  }

  const saved = computed(() => coupon.value?.discountPrice ?? 0)
  return {
    form,
    load,
    isFree,
    isPaid,
    isShipped,
    isEleFlag,
    coupons,
    coupon,
    address,
    chooseAddress,
    price: discountPrice,
    saved,
    payable,
  }
}
