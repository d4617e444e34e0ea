import { until } from '@vueuse/core'
import { readonly, ref } from 'vue'
import { useBus } from '@/phone/bus'
import { CANCELLED } from '@/phone/errors'
import { openPages, reloadAll, reloadAllWhenShown, usePageRecord, type OpenPage } from '@/phone/pages'
import { canPay } from '@/phone/payment'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { isAwaitingLogin } from '../tools/calls/refusedSession'
import { ask, newRecord, sendOnce } from '../tools/calls/sendOnce'
import { useBusy } from '../tools/calls/sending'
import { inSession } from '../tools/calls/session'
import { Failure, kindOf, logFault } from '../tools/failure'
import { usePageInSight } from '../tools/pages/inSight'
import { whileAwaited } from '../tools/pages/latest'
import { validatenull } from '../utils/util'
import { forgetCancelled, makePayment, mayBuy, type SheetAnswer } from './latePayments'
import { recordsOf, wantsPayment, WHERE_TO_LOOK } from './purchases'

type Params = Awaited<ReturnType<typeof getWeChatPay>> | undefined

/** Rejects if only the school knows whether the learner has paid. */
function openPaymentSheet(params: Params): Promise<SheetAnswer> {
  return new Promise((resolve, reject) => {
    const fail = (reason: unknown) => {
      if ((reason as { code?: string } | undefined)?.code === CANCELLED) resolve('cancelled')
      else if (kindOf(reason) === 'refused') resolve('none')
      else reject(new Failure('unanswered'))
    }
    requestPay({ params, success: () => resolve('paid'), fail })
    // Without parameters, `requestPay` shows a toast and calls neither callback.
    if (validatenull(params)) resolve('none')
  })
}

/** Survives a restart of the app. */
const nameOf = ({ route, options }: OpenPage) => `${route} ${options.id ?? ''}`

interface PaymentRules {
  /** for a membership: which one */
  membership?: 'learning' | 'reading'
  /** its expiry date as the learner sees it, empty if they have none */
  expiry?: () => string | undefined
  /** Runs once after each purchase, when the learner sees this page. They may have closed the app or left meanwhile. */
  next?: () => unknown
}

/**
 * The steps of every purchase: the buyer's WeChat id, the order, the payment sheet and the result.
 *
 *   const { pay, isPaying } = usePayment({ next: () => $goto('shopSuccess') })
 *   pay({ productId })
 */
export function usePayment({ membership, expiry, next }: PaymentRules = {}) {
  const record = usePageRecord()
  const page = nameOf(record)
  const isInSight = usePageInSight()
  /** True once something was paid for here, even if the learner had another page open by then. */
  const isPaid = ref(false)

  async function succeed() {
    isPaid.value = true
    await until(isInSight).toBe(true)
    next?.()
  }
  useBus('purchased', (soldOn) => {
    // The same page may be open several times, for example below a renewal.
    if (openPages.findLast((one) => nameOf(one) === soldOn) === record) void succeed()
  })

  const { isBusy: isPaying, run } = useBusy()

  /** Resolves with the payment's parameters, or with `undefined` if the order costs nothing. */
  async function placeOrder(order: Order, isFree: boolean): Promise<{ params: Params } | undefined> {
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    if (!isFree) return { params: await getWeChatPay(order) }
    const proof = { ...newRecord(() => recordsOf(membership ?? order.productId)), whereToLook: WHERE_TO_LOOK }
    return sendOnce(async () => {
      const params = await getWeChatPay(order)
      // The link that led here may be wrong about the price. Only the list of orders tells.
      const isUnpaid = await ask(() => wantsPayment(order.productId))
      if (isUnpaid === undefined) throw new Failure('unanswered')
      return isUnpaid ? { params } : undefined
    }, proof)
  }

  async function settle(order: Order, isFree: boolean, isAwaited: () => boolean): Promise<void> {
    const { productId, ticketId } = order
    const purchase = { productId: membership ?? productId, ticketId }
    if (!(await mayBuy(purchase, isFree))) return
    const bill = await inSession(placeOrder(order, isFree))
    if (!bill) {
      forgetCancelled(purchase)
      void succeed()
      return void reloadAll()
    }
    // Don't ask for money on another page, or below "登录已失效". The next order for the same product continues this one.
    const mayOpen = () => isAwaited() && !isAwaitingLogin.value
    if (!mayOpen()) return
    const sale = { ...purchase, page, orderedId: productId, expiry: expiry?.() }
    await makePayment(sale, mayOpen, () => openPaymentSheet(bill.params))
  }

  const buy = (order: Order, isFree: boolean) =>
    run(async () => {
      const isAwaited = whileAwaited()
      // Check before ordering: an unpaid order would keep its coupon and its place in a sale.
      if (!isFree && !(await canPay())) return
      // Orders, products owned and balances change on all pages that led here.
      reloadAllWhenShown()
      try {
        await settle(order, isFree, isAwaited)
      } catch (reason) {
        logFault('order failed', reason)
        // The page may be outdated, for example its price.
        void reloadAll()
      }
    })

  return {
    isPaying,
    isPaid: readonly(isPaid),
    pay: (order: Order) => buy(order, false),
    /** The same for free products: the order completes them, unless the backend asks for payment. */
    activate: (order: Order) => buy(order, true),
  }
}
