import { hasWechat, reach, tellNotHere } from './shell'

export type PaymentParams = Record<string, unknown>

/** As a failure's `code`: the user turned back, and nothing was paid. After any other failure it may have been. */
export const CANCELLED = 'CANCELLED'

const PAYING = '付款'

/** Whether this device has a way to pay. If not, a toast says so. */
export function canPay(): boolean {
  const isPossible = hasWechat()
  if (!isPossible) tellNotHere(PAYING)
  return isPossible
}

/**
 * Hands the gateway's parameters to the payment service. Resolves when the money is paid, rejects when the user
 * turns back, the payment fails or nobody can pay here.
 */
export async function pay(params: PaymentParams): Promise<Record<string, unknown>> {
  const { shell } = await reach(PAYING)
  return shell.pay({ params })
}
