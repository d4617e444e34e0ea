import { readonly, ref } from 'vue'
import { reloadAllWhenShown } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { getWeChatPay, requestPay, type Order } from '../api/common'
import { $store } from '../store'
import { whileAwaited } from '../tools/latest'
import { log } from '../tools/log'
import { isTold } from '../tools/session'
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

  async function buy(order: Order, isFree: boolean): Promise<boolean> {
    const isAwaited = whileAwaited()
    if (!$store.user.userInfo.openId) await $store.user.modifyWeixinUserInfo()
    const params = await getWeChatPay(order)
    // Nobody is asked for money on another page. The next order for the same takes this one up again.
    if (!isFree && (!isAwaited() || !(await openPaymentSheet(params)))) return false
    // What is sold, owned and left has changed on every page that led here.
    reloadAllWhenShown()
    return isAwaited()
  }

  async function buyOnce(order: Order, isFree = false): Promise<boolean> {
    if (isPaying.value) return false
    isPaying.value = true
    try {
      return await buy(order, isFree)
    } catch (reason) {
      if (!isTold(reason)) log.error('order failed', reason)
      return false
    } finally {
      isPaying.value = false
    }
  }

  return {
    isPaying: readonly(isPaying),
    /** True once it is paid for, as long as the learner is still on this page. */
    pay: (order: Order) => buyOnce(order),
    /** The same for what costs nothing: the order completes it. */
    activate: (order: Order) => buyOnce(order, true),
  }
}
