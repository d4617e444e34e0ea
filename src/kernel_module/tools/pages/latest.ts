import { getCurrentScope, onScopeDispose } from 'vue'
import { topPage } from '@/phone/pages'

/**
 * Tells the latest response from outdated ones:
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
 * For a tap that needs a response before it opens something. Returns false once the learner has tapped another such
 * thing or left the page: then nothing may open any more.
 */
export function whileAwaited(): () => boolean {
  const page = topPage.value
  const isLatest = beginOpening()
  return () => isLatest() && topPage.value === page
}
