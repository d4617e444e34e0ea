import { readonly, ref } from 'vue'
import { reloadAll, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { CANCELLED, canPay } from '@/phone/payment'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { useSending } from '../tools/calls/sending'
import { Failure, kindOf, logFault } from '../tools/failure'
import { whileAwaited } from '../tools/pages/latest'
import { unsentAt } from '../tools/unsent'
import { validatenull } from '../utils/util'
import { newOrderFor, wantsPayment } from './orders'

/** Whether the money has been paid; the learner has been told if not. Rejects where only the platform knows. */
function openPaymentSheet(params: Awaited<ReturnType<typeof getWeChatPay>>): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const fail = (reason: unknown) => {
      const isCancelled = (reason as { code?: string } | undefined)?.code === CANCELLED
      if (isCancelled) showToast({ title: '支付失败' })
      if (isCancelled || kindOf(reason) === 'refused') resolve(false)
      else reject(new Failure('unanswered'))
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
  const { route, options } = usePageRecord()
  /** Something has been paid for here, also when the learner had another page open by then. */
  const isPaid = ref(false)
  /** What is being bought: the phone may close the app while another one takes the payment. */
  const purchase = unsentAt<string>(`purchase ${route} ${options.id ?? ''}`)
  const proof = newOrderFor(() => purchase.content() ?? '')

  const { isSending: isPaying, run } = useSending(proof, {
    mark: purchase.mark,
    failed(reason) {
      logFault('order failed', reason)
      if (kindOf(reason) !== 'ended') purchase.remove()
      // What was shown is no longer so.
      reloadAll()
    },
    onEarlierAttempt() {
      purchase.remove()
      isPaid.value = true
      showToast({ title: '您已购买成功' })
      reloadAll()
    },
  })

  async function settle(order: Order, isFree: boolean, isAwaited: () => boolean): Promise<boolean> {
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    const params = await getWeChatPay(order)
    // What a link says of the price is no promise.
    if (isFree && !(await wantsPayment(order.productId))) return true
    // Nobody is asked for money on another page. The next order for the same takes this one up again.
    return isAwaited() && openPaymentSheet(params)
  }

  async function buy(order: Order, isFree = false): Promise<boolean> {
    if (isPaying.value) return false
    // Ask before ordering: an unpaid order would keep its coupon and its place in a sale.
    if (!isFree && !canPay()) return false
    const isAwaited = whileAwaited()
    let isDone = false
    purchase.keep(order.productId)
    await run(
      () => settle(order, isFree, isAwaited),
      // Without an answer the platform has been asked.
      (answer = true) => {
        purchase.remove()
        isDone = answer
        if (isDone) isPaid.value = true
        // What is ordered, owned and left has changed on every page that led here, and on one that was opened meanwhile.
        if (isAwaited()) reloadAllWhenShown()
        else reloadAll()
      },
      {
        ...proof,
        content: () => [order.productId, order.ticketId].join(' '),
      },
    )
    return isDone && isAwaited()
  }

  return {
    isPaying,
    isPaid: readonly(isPaid),
    /** True once it is paid for, as long as the learner is still on this page. */
    pay: (order: Order) => buy(order),
    /** The same for what is said to cost nothing: the order completes it, unless the platform wants to be paid. */
    activate: (order: Order) => buy(order, true),
  }
}
