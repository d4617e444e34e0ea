import { watch } from 'vue'
import { openPages, topPage } from '@/phone/pages'
import { underOverlay } from '../../api/api'
import { logFault } from '../failure'
import { whileAwaited } from './latest'

/**
 * Loads what a tap needs before it opens something, under the loading overlay. Returns `undefined` if nothing may open:
 * the request failed, which a toast has said, or the learner has moved on. "Back" ends the wait.
 */
export async function lookUp<T>(question: Promise<T>): Promise<T | undefined> {
  const isAwaited = whileAwaited()
  const page = topPage.value
  const isLeft = new Promise<unknown>((resolve) =>
    watch(() => openPages.some((one) => one === page), resolve, { once: true, flush: 'sync' }),
  )
  let answer: T | undefined
  const isAnswered = question.then(
    (found) => void (answer = found),
    (reason) => logFault('lookup failed', reason),
  )
  await underOverlay(Promise.race([isAnswered, isLeft]))
  return isAwaited() ? answer : undefined
}
