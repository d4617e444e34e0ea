import type { ObjectDirective } from 'vue'

const ROW = '.van-picker-column__item'
const CHOSEN = `${ROW}--selected`
const STEPS: Partial<Record<string, 'previousElementSibling' | 'nextElementSibling'>> = {
  ArrowUp: 'previousElementSibling',
  ArrowDown: 'nextElementSibling',
}

const ends = new WeakMap<HTMLElement, AbortController>()

/** `v-wheel-keys` on a picker: Tab stops once at each wheel, at its current value, and the arrow keys turn it. */
export const vWheelKeys: ObjectDirective<HTMLElement> = {
  mounted(picker) {
    const control = new AbortController()
    ends.set(picker, control)

    // Hidden rows must not be focusable: the browser would scroll the whole wheel to them.
    const passOver = () =>
      picker
        .querySelectorAll<HTMLElement>(ROW)
        .forEach((row) => (row.tabIndex = row.matches(CHOSEN) ? 0 : -1))

    function turn(event: KeyboardEvent) {
      const step = STEPS[event.key]
      const next = step && (event.target as Element).closest(ROW)?.[step]
      if (!(next instanceof HTMLElement)) return
      event.preventDefault()
      next.click()
      next.focus({ preventScroll: true })
    }

    // Listen on the document: the focus comes from outside the wheel.
    const { signal } = control
    document.addEventListener('keydown', passOver, { signal, capture: true })
    picker.addEventListener('keydown', turn, { signal })
  },
  beforeUnmount: (picker) => ends.get(picker)?.abort(),
}
