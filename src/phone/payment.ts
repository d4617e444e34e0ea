import { NotHere } from './errors'
import { reachWechat } from './reachWechat'
import { standIns } from './standIns'

export type PaymentParams = Record<string, unknown>

const PAYING = '付款'

/** Whether this device can pay. If not, a toast says so. */
export async function canPay(): Promise<boolean> {
  if (standIns()) return true
  try {
    await reachWechat(PAYING)
    return true
  } catch (reason) {
    if (reason instanceof NotHere) return false
    throw reason
  }
}

/**
 * Passes the gateway's parameters to the payment service. Resolves once the money is paid. Rejects if the user cancels,
 * the payment fails or this device can't pay.
 */
export async function pay(params: PaymentParams): Promise<unknown> {
  return (await reachWechat(PAYING)).pay({ params })
}
