import { onScopeDispose } from 'vue'

/**
 * Runs the action once the calls have paused for `wait` ms, with the arguments of the last one.
 * Made in a component's setup, it falls silent with the component.
 */
export function debounce<Args extends unknown[]>(action: (...args: Args) => unknown, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer), true)
  return (...args: Args): void => {
    clearTimeout(timer)
    timer = setTimeout(() => action(...args), wait)
  }
}

/** Runs the action at once and then at most every `wait` ms; the last call always gets its turn. */
export function throttle<Args extends unknown[]>(action: (...args: Args) => unknown, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let waiting: Args | undefined
  onScopeDispose(() => clearTimeout(timer), true)

  function run(args: Args): void {
    waiting = undefined
    timer = setTimeout(() => {
      timer = undefined
      if (waiting) run(waiting)
    }, wait)
    action(...args)
  }
  return (...args: Args): void => {
    if (timer) waiting = args
    else run(args)
  }
}
