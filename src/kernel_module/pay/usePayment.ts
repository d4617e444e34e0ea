import { readonly, ref } from 'vue'
import { useBus } from '@/phone/bus'
import { reloadAll, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { CANCELLED, canPay } from '@/phone/payment'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { ask, NoResult, sendOnce, type Mark } from '../tools/calls/sendOnce'
import { useBusy } from '../tools/calls/sending'
import { Failure, kindOf, logFault } from '../tools/failure'
import { whileAwaited } from '../tools/pages/latest'
import { validatenull } from '../utils/util'
import { awaitSchool, forgetPayment, hasArrived, mayPay, notePayment, type Payment } from './latePayments'
import { newPurchase, wantsPayment } from './purchases'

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
 * For a membership, pass which one it is: `usePayment('reading')`.
 */
export function usePayment(membership?: 'learning' | 'reading') {
  const { options } = usePageRecord()
  /** True once something was paid for here, even if the learner had another page open by then. */
  const isPaid = ref(false)
  useBus('purchaseFound', (productId) => {
    if (productId === (membership ?? options.id)) isPaid.value = true
  })

  const { isBusy: isPaying, run } = useBusy((reason) => {
    logFault('order failed', reason)
    // The page may be outdated, for example its price.
    reloadAll()
  })

  /** Resolves with the result of the payment, or with nothing if the order is free. */
  async function placeOrder(order: Order, isFree: boolean, isAwaited: () => boolean) {
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    const params = await getWeChatPay(order).catch((reason) => {
      // Without a response, an order that has a price isn't paid.
      throw isFree || kindOf(reason) !== 'unanswered' ? reason : new Failure('refused')
    })
    if (isFree) {
      // The link that led here may be wrong about the price. Only the list of orders tells.
      const isUnpaid = await ask(() => wantsPayment(order.productId))
      if (isUnpaid === undefined) throw new Failure('unanswered')
      if (!isUnpaid) return undefined
    }
    // Don't ask for money on another page. The next order for the same product continues this one.
    return isAwaited() && openPaymentSheet(params)
  }

  async function settle(order: Order, isFree: boolean, isAwaited: () => boolean): Promise<boolean> {
    const { productId, ticketId } = order
    const payment: Payment = { productId: membership ?? productId, ticketId, before: null }
    if (!(await mayPay(payment))) return false
    const mark: Mark = {
      begin: (before) => notePayment(Object.assign(payment, { before })),
      end: () => forgetPayment(payment),
      earlier: () => undefined,
    }
    const send = () => placeOrder(order, isFree, isAwaited)
    payment.isMade = await sendOnce(send, newPurchase(payment.productId), mark).catch((reason) => {
      // The learner may have paid.
      if (reason instanceof NoResult) notePayment(payment)
      throw reason
    })
    if (!payment.isMade) return payment.isMade === undefined
    notePayment(payment)
    if (await hasArrived(payment)) forgetPayment(payment)
    return true
  }

  async function buy(order: Order, isFree = false): Promise<boolean> {
    if (isPaying.value) return false
    // Check before ordering: an unpaid order would keep its coupon and its place in a sale.
    if (!isFree && !canPay()) return false
    const isAwaited = whileAwaited()
    let isDone = false
    await run(async () => {
      isDone = await settle(order, isFree, isAwaited)
      if (isDone) isPaid.value = true
      // Orders, products owned and balances have changed on all pages that led here, and on one opened meanwhile.
      if (isAwaited()) reloadAllWhenShown()
      else reloadAll()
    })
    void awaitSchool()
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
