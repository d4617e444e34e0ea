import { readonly, ref } from 'vue'
import { reloadAll, reloadAllWhenShown } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { logFault } from '../tools/failure'
import { whileAwaited } from '../tools/pages/latest'
import { validatenull } from '../utils/util'

/** Whether the money has been paid. The learner has been told if not. */
function openPaymentSheet(params: Awaited<ReturnType<typeof getWeChatPay>>): Promise<boolean> {
  return new Promise((resolve) => {
    const fail = () => {
      showToast({ title: '支付失败' })
      resolve(false)
    }
    requestPay({ params, success: () => resolve(true), fail })
    // Without parameters it says so, and calls neither.
    if (validatenull(params)) resolve(false)
  })
}

/**
 * The road of every purchase: the buyer's id in WeChat, the order, the payment sheet, its outcome.
 *
 *   const { pay, isPaying } = usePayment()
 *   if (await pay({ productId })) $goto('shopSuccess')
 */
export function usePayment() {
  /** One purchase at a time. It ends with any failure, too. */
  const isPaying = ref(false)
  /** Something has been paid for here, also when the learner had another page open by then. */
  const isPaid = ref(false)

  async function buy(order: Order, isFree: boolean): Promise<boolean> {
    const isAwaited = whileAwaited()
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    const params = await getWeChatPay(order)
    // Nobody is asked for money on another page. The next order for the same takes this one up again.
    const isDone = isFree || (isAwaited() && (await openPaymentSheet(params)))
    if (isDone) isPaid.value = true
    // What is ordered, owned and left has changed on every page that led here, and on one that was opened meanwhile.
    if (isAwaited()) reloadAllWhenShown()
    else reloadAll()
    return isDone && isAwaited()
  }

  async function buyOnce(order: Order, isFree = false): Promise<boolean> {
    if (isPaying.value) return false
    isPaying.value = true
    try {
      return await buy(order, isFree)
    } catch (reason) {
      logFault('order failed', reason)
      // What was shown is no longer so, or only the answer was lost and the order has been completed.
      reloadAll()
      return false
    } finally {
      isPaying.value = false
    }
  }

  return {
    isPaying: readonly(isPaying),
    isPaid: readonly(isPaid),
    /** True once it is paid for, as long as the learner is still on this page. */
    pay: (order: Order) => buyOnce(order),
    /** The same for what costs nothing: the order completes it. */
    activate: (order: Order) => buyOnce(order, true),
  }
}
