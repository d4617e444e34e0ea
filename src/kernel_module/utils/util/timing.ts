import { onScopeDispose } from 'vue'

/**
 * Runs the action `wait` ms after the last call, with its arguments. If called in a component's setup, it stops when
 * the component unmounts.
 */
export function debounce<Args extends unknown[]>(action: (...args: Args) => unknown, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer), true)
  return (...args: Args): void => {
    clearTimeout(timer)
    timer = setTimeout(() => action(...args), wait)
  }
}

/** Runs the action at once, and then at most every `wait` ms. The last call is never lost. */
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
