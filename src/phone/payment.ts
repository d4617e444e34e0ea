import { reach } from './shell'

export type PaymentParams = Record<string, unknown>

/** As a failure's `code`: the user turned back, and nothing was paid. After any other failure it may have been. */
export const CANCELLED = 'CANCELLED'

/**
 * Hands the gateway's parameters to the payment service. Resolves when the money is paid, rejects when the user
 * turns back, the payment fails or nobody can pay here.
 */
export async function pay(params: PaymentParams): Promise<Record<string, unknown>> {
  const { shell } = await reach('付款')
  return shell.pay({ params })
}
