import { isNative } from './device'
import { request } from './http'
import { openSheet } from './sheets/openSheet'

export type PaymentParams = Record<string, unknown>

/** As a failure's `code`: the user turned back, and nothing was paid. After any other failure it may have been. */
export const CANCELLED = 'CANCELLED'

/**
 * Hands the gateway's parameters to the payment service. Resolves when the money is paid, rejects when the user
 * turns back or the payment fails.
 *
 * A browser has no payment service. Its sheet can pay where the platform takes a stand-in payment: the parameters
 * then name a `notifyUrl`, which is told of the payment as the payment service would tell it. `amount` and `subject`
 * are shown when they are there.
 */
export async function pay(params: PaymentParams): Promise<Record<string, unknown>> {
  if (isNative()) {
    const { shell } = await import('./native')
    return shell.pay({ params })
  }
  const { notifyUrl, amount, subject } = params
  const isPaid = await openSheet(() => import('./sheets/payment-sheet.vue'), {
    amount: amount === undefined ? undefined : Number(amount),
    subject: subject === undefined ? undefined : String(subject),
    canPay: typeof notifyUrl === 'string',
  })
  if (!isPaid) throw Object.assign(new Error('The user cancelled the payment.'), { code: CANCELLED })
  const { statusCode } = await request({ url: notifyUrl as string, method: 'POST', data: {} })
  if (statusCode !== 200) throw new Error('The platform did not take the payment.')
  return {}
}
