import { hasWechat, reach, tellNotHere } from './shell'

export type PaymentParams = Record<string, unknown>

/** The error's `code` if the user cancelled and paid nothing. After any other error, the payment may have succeeded. */
export const CANCELLED = 'CANCELLED'

const PAYING = '付款'

/** Whether this device can pay. If not, a toast says so. */
export function canPay(): boolean {
  const isPossible = hasWechat()
  if (!isPossible) tellNotHere(PAYING)
  return isPossible
}

/**
 * Passes the gateway's parameters to the payment service. Resolves once the money is paid. Rejects if the user cancels,
 * the payment fails or this device can't pay.
 */
export async function pay(params: PaymentParams): Promise<Record<string, unknown>> {
  const { shell } = await reach(PAYING)
  return shell.pay({ params })
}
