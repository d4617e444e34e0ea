import { getCurrentScope, onScopeDispose } from 'vue'
import { topPage } from '@/phone/pages'

/**
 * Tells an answer that still counts from one that came too late:
 *
 *   const isLatest = begin()
 *   const answer = await getAction(...)
 *   if (isLatest()) show(answer)
 */
export function useLatest() {
  let questions = 0
  if (getCurrentScope()) onScopeDispose(() => (questions += 1))

  return function begin(): () => boolean {
    const own = ++questions
    return () => own === questions
  }
}

const beginOpening = useLatest()

/**
 * For what the gateway is asked about before it opens: true until the learner taps something else of that kind or
 * leaves the page. Then nothing must open any more.
 */
export function whileAwaited(): () => boolean {
  const page = topPage.value
  const isLatest = beginOpening()
  return () => isLatest() && topPage.value === page
}
