import { getCurrentScope, onScopeDispose } from 'vue'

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
