import { until } from '@vueuse/core'
import { readonly, ref } from 'vue'
import { useBus } from '@/phone/bus'
import { reloadAll, reloadAllWhenShown, usePageRecord } from '@/phone/pages'
import { CANCELLED, canPay } from '@/phone/payment'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { ask } from '../tools/calls/sendOnce'
import { useBusy } from '../tools/calls/sending'
import { Failure, kindOf, logFault } from '../tools/failure'
import { usePageInSight } from '../tools/pages/inSight'
import { whileAwaited } from '../tools/pages/latest'
import { validatenull } from '../utils/util'
import { awaitSchool, makePayment, mayBuy } from './latePayments'
import { wantsPayment, type Purchase } from './purchases'

/** Resolves with whether the payment was made; if not, a toast has told the user. Rejects if only the backend knows. */
function openPaymentSheet(params: Awaited<ReturnType<typeof getWeChatPay>> | undefined): Promise<boolean> {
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
  const { route, options } = usePageRecord()
  const page = `${route} ${options.id ?? ''}`
  const isInSight = usePageInSight()
  /** True once something was paid for here, even if the learner had another page open by then. */
  const isPaid = ref(false)

  async function succeed() {
    isPaid.value = true
    await until(isInSight).toBe(true)
    next?.()
  }
  useBus('purchaseFound', (soldOn) => {
    if (soldOn === page) void succeed()
  })

  const { isBusy: isPaying, run } = useBusy()

  /** Resolves with whether the learner now has it. */
  async function settle(order: Order, isFree: boolean, isAwaited: () => boolean): Promise<boolean> {
    const { productId, ticketId } = order
    const purchase: Purchase = { productId: membership ?? productId, ticketId, page }
    if (!(await mayBuy(purchase, isFree))) return false
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    let params = isFree ? undefined : await getWeChatPay(order)
    return makePayment(purchase, async () => {
      if (isFree) {
        params = await getWeChatPay(order)
        // The link that led here may be wrong about the price. Only the list of orders tells.
        const isUnpaid = await ask(() => wantsPayment(productId))
        if (isUnpaid === undefined) throw new Failure('unanswered')
        if (!isUnpaid) return true
      }
      // Don't ask for money on another page. The next order for the same product continues this one.
      return isAwaited() && openPaymentSheet(params)
    })
  }

  const buy = (order: Order, isFree: boolean) =>
    run(async () => {
      // Check before ordering: an unpaid order would keep its coupon and its place in a sale.
      if (!isFree && !canPay()) return
      // Orders, products owned and balances change on all pages that led here. Some payment apps never return a result.
      reloadAllWhenShown()
      const settled = settle(order, isFree, whileAwaited())
      const isDone = await settled.catch((reason: unknown) => logFault('order failed', reason))
      if (isDone) void succeed()
      // After a cancelled payment, the next tap continues the order, with the same price and coupon.
      if (isDone !== false) void reloadAll()
      void awaitSchool()
    })

  return {
    isPaying,
    isPaid: readonly(isPaid),
    pay: (order: Order) => buy(order, false),
    /** The same for free products: the order completes them, unless the backend asks for payment. */
    activate: (order: Order) => buy(order, true),
  }
}
