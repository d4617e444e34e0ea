import { until } from '@vueuse/core'
import { readonly, ref } from 'vue'
import { useBus } from '@/phone/bus'
import { reloadAll, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { CANCELLED, canPay } from '@/phone/payment'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { ask, sendOnce } from '../tools/calls/sendOnce'
import { useBusy } from '../tools/calls/sending'
import { Failure, kindOf, logFault } from '../tools/failure'
import { usePageInSight } from '../tools/pages/inSight'
import { whileAwaited } from '../tools/pages/latest'
import { validatenull } from '../utils/util'
import { awaitSchool, forgetPayment, makePayment, mayPay, notePayment } from './latePayments'
import { newPurchase, wantsPayment, type Purchase } from './purchases'

type PaymentParams = Awaited<ReturnType<typeof getWeChatPay>>

/** Resolves with whether the payment was made; if not, a toast has told the user. Rejects if only the backend knows. */
function openPaymentSheet(params: PaymentParams): Promise<boolean> {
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

/** Resolves with nothing if the order is free, and else with the parameters for the payment sheet. */
function placeFreeOrder(order: Order, purchase: Purchase): Promise<PaymentParams | undefined> {
  const place = async () => {
    const params = await getWeChatPay(order)
    // The link that led here may be wrong about the price. Only the list of orders tells.
    const isUnpaid = await ask(() => wantsPayment(order.productId))
    if (isUnpaid === undefined) throw new Failure('unanswered')
    return isUnpaid ? params : undefined
  }
  return sendOnce(place, newPurchase(purchase.productId), {
    begin: (before) => notePayment({ ...purchase, before }),
    end: () => forgetPayment(purchase),
    earlier: () => undefined,
  })
}

interface PaymentRules {
  /** for a membership: which one */
  membership?: 'learning' | 'reading'
  /** Runs once after each purchase, when the learner sees this page. They may have closed the app or left meanwhile. */
  next?: () => unknown
}

/**
 * The steps of every purchase: the buyer's WeChat id, the order, the payment sheet and the result.
 *
 *   const { pay, isPaying } = usePayment({ next: () => $goto('shopSuccess') })
 *   pay({ productId })
 */
export function usePayment({ membership, next }: PaymentRules = {}) {
  const { options } = usePageRecord()
  const isInSight = usePageInSight()
  /** True once something was paid for here, even if the learner had another page open by then. */
  const isPaid = ref(false)

  async function succeed() {
    isPaid.value = true
    await until(isInSight).toBe(true)
    next?.()
  }
  useBus('purchaseFound', (productId) => {
    if (productId === (membership ?? options.id)) void succeed()
  })

  const { isBusy: isPaying, run } = useBusy((reason) => {
    logFault('order failed', reason)
    // The page may be outdated, for example its price.
    reloadAll()
  })

  async function settle(order: Order, isFree: boolean, isAwaited: () => boolean): Promise<boolean> {
    const { productId, ticketId } = order
    const purchase: Purchase = { productId: membership ?? productId, ticketId }
    if (!(await mayPay(purchase))) return false
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    const params = await (isFree ? placeFreeOrder(order, purchase) : getWeChatPay(order))
    if (isFree && params === undefined) return true
    // Don't ask for money on another page. The next order for the same product continues this one.
    return makePayment(purchase, async () => isAwaited() && openPaymentSheet(params ?? null))
  }

  async function buy(order: Order, isFree = false): Promise<boolean> {
    if (isPaying.value) return false
    // Check before ordering: an unpaid order would keep its coupon and its place in a sale.
    if (!isFree && !canPay()) return false
    const isAwaited = whileAwaited()
    let isDone = false
    await run(async () => {
      // Orders, products owned and balances change on all pages that led here. Some payment apps never return a result.
      reloadAllWhenShown()
      isDone = await settle(order, isFree, isAwaited)
      if (isDone) void succeed()
      if (!isAwaited()) reloadAll()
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
