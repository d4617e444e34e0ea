import { kept } from '../lib/state'
import type { School } from './school'

const late = kept((_school: School) => ({ delay: 0, waiting: [] as (() => void)[] }))

/** The payment service tells the phone at once, and the school this many milliseconds later. */
export const confirmLate = (school: School, delay: number) => void (late(school).delay = delay)

/** Completes an order when the school hears of its payment. `complete` may run twice. */
export function confirmPayment(school: School, complete: () => void): void {
  const { delay, waiting } = late(school)
  if (!delay) return complete()
  waiting.push(complete)
  setTimeout(complete, delay).unref()
}

/** Ends the delay, also for the payments that wait. */
export function confirmNow(school: School): void {
  const { waiting } = late(school)
  confirmLate(school, 0)
  for (const complete of waiting.splice(0)) complete()
}
