import type { ObjectDirective } from 'vue'

const ROW = '.van-picker-column__item'
const CHOSEN = `${ROW}--selected`
const STEPS: Partial<Record<string, 'previousElementSibling' | 'nextElementSibling'>> = {
  ArrowUp: 'previousElementSibling',
  ArrowDown: 'nextElementSibling',
}

const ends = new WeakMap<HTMLElement, AbortController>()

/** `v-wheel-keys` on a picker: a keyboard comes once to each wheel, at what it shows, and turns it by its arrows. */
export const vWheelKeys: ObjectDirective<HTMLElement> = {
  mounted(picker) {
    const control = new AbortController()
    ends.set(picker, control)

    // A row out of sight must not be reached at all: the browser would move the whole wheel to it.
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

    // The wheel is reached from outside.
    const { signal } = control
    document.addEventListener('keydown', passOver, { signal, capture: true })
    picker.addEventListener('keydown', turn, { signal })
  },
  beforeUnmount: (picker) => ends.get(picker)?.abort(),
}
