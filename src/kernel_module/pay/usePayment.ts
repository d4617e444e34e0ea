import { readonly, ref } from 'vue'
import { reloadAll, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { CANCELLED, canPay } from '@/phone/payment'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { ask, type Check } from '../tools/calls/sendOnce'
import { useSending } from '../tools/calls/sending'
import { Failure, kindOf, logFault } from '../tools/failure'
import { whileAwaited } from '../tools/pages/latest'
import { unsentAt } from '../tools/unsent'
import { validatenull } from '../utils/util'
import { BEING_PROCESSED, forgetPayment, notePayment } from './latePayments'
import { isBeingConfirmed, newOrderFor, wantsPayment } from './orders'

/** How long (ms) the school may take to hear of a payment. */
const LATE = 20_000

/** Resolves with whether the payment was made; if not, a toast has told the user. Rejects if only the backend knows. */
function openPaymentSheet(params: Awaited<ReturnType<typeof getWeChatPay>>): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const fail = (reason: unknown) => {
      const isCancelled = (reason as { code?: string } | undefined)?.code === CANCELLED
      if (isCancelled) showToast({ title: '支付失败' })
      if (isCancelled || kindOf(reason) === 'refused') resolve(false)
      else reject(new Failure('unanswered'))
    }
    requestPay({ params, success: () => resolve(true), fail })
    // Without parameters, `requestPay` shows a toast and calls neither callback.
    if (validatenull(params)) resolve(false)
  })
}

/**
 * The steps of every purchase: the buyer's WeChat id, the order, the payment sheet and the result.
 *
 *   const { pay, isPaying } = usePayment()
 *   if (await pay({ productId })) $goto('shopSuccess')
 *
 * `onPaid` runs after each payment, even if the learner has another page open by then. By default, it notes that the school
 * may not know about it yet.
 */
export function usePayment({ onPaid = notePayment }: { onPaid?: (order: Order) => void } = {}) {
  const { route, options } = usePageRecord()
  /** True once something was paid for here, even if the learner had another page open by then. */
  const isPaid = ref(false)
  /** Store the product: the phone may close the app while the payment app is open. */
  const purchase = unsentAt<string>(`purchase ${route} ${options.id ?? ''}`)
  const proof = newOrderFor(() => purchase.content() ?? '')

  // If the app was closed during the payment, the school may hear of it only now.
  const { isSending: isPaying, run } = useSending(
    { ...proof, searchTime: LATE },
    {
      mark: purchase.mark,
      failed(reason) {
        logFault('order failed', reason)
        if (kindOf(reason) !== 'ended') purchase.remove()
        // The page may be outdated, for example its price.
        reloadAll()
      },
      onEarlierAttempt() {
        purchase.remove()
        isPaid.value = true
        showToast({ title: '您已购买成功' })
        reloadAll()
      },
    },
  )

  async function settle(order: Order, isFree: boolean, isAwaited: () => boolean, its: Check) {
    if (await isBeingConfirmed(order)) {
      showToast({ title: `${BEING_PROCESSED}，请稍后再查看` })
      return false
    }
    // From now on, an unpaid order is a new one.
    forgetPayment(order)
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    const params = await getWeChatPay(order)
    if (isFree) {
      // The link that led here may be wrong about the price. Only the list of orders tells.
      const isUnpaid = await ask(() => wantsPayment(order.productId))
      if (isUnpaid === undefined) throw new Failure('unanswered')
      if (!isUnpaid) return true
    }
    // Don't ask for money on another page. The next order for the same product continues this one.
    if (!isAwaited()) return false
    // From here on, a lost result may mean a payment that the school doesn't know about yet.
    its.searchTime = LATE
    if (!(await openPaymentSheet(params))) return false
    onPaid(order)
    return true
  }

  async function buy(order: Order, isFree = false): Promise<boolean> {
    if (isPaying.value) return false
    // Check before ordering: an unpaid order would keep its coupon and its place in a sale.
    if (!isFree && !canPay()) return false
    const isAwaited = whileAwaited()
    let isDone = false
    purchase.keep(order.productId)
    const its: Check = { ...proof, content: () => [order.productId, order.ticketId].join(' ') }
    await run(
      () => settle(order, isFree, isAwaited, its),
      // `undefined`: the response was lost, but the backend has the order.
      (answer = true) => {
        purchase.remove()
        isDone = answer
        if (isDone) isPaid.value = true
        // Orders, products owned and balances have changed on all pages that led here, and on one opened meanwhile.
        if (isAwaited()) reloadAllWhenShown()
        else reloadAll()
      },
      its,
    )
    return isDone && isAwaited()
  }

  return {
    isPaying,
    isPaid: readonly(isPaid),
    /** Resolves with true once it is paid for, if the learner is still on this page. */
    pay: (order: Order) => buy(order),
    /** The same for free products: the order completes them, unless the backend asks for payment. */
    activate: (order: Order) => buy(order, true),
  }
}
