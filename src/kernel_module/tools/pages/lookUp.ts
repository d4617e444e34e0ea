import { watch } from 'vue'
import { openPages, topPage } from '@/phone/pages'
import { underOverlay } from '../../api/api'
import { logFault } from '../failure'
import { whileAwaited } from './latest'

/**
 * For what is asked about before something opens, under the overlay. Without an answer nothing may open: it failed, which
 * the learner has been told, or they have gone on meanwhile. Whoever goes back waits for it no more.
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
    (reason) => logFault('nothing was found', reason),
  )
  await underOverlay(Promise.race([isAnswered, isLeft]))
  return isAwaited() ? answer : undefined
}
