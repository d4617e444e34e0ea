import type { ObjectDirective } from 'vue'

const HELD = 500
/** A finger that moves further wants to scroll. */
const STILL = 10

/** A finger that rests brings up neither the web view's own menu nor a text selection. */
function keepCalm(element: HTMLElement, signal?: AbortSignal): void {
  element.style.setProperty('-webkit-touch-callout', 'none')
  element.style.userSelect = 'none'
  element.addEventListener('contextmenu', (event) => event.preventDefault(), { signal })
}

/** `v-held` on what is held down for as long as something lasts. */
export const vHeld: ObjectDirective<HTMLElement> = { mounted: (element) => keepCalm(element) }

const ends = new WeakMap<HTMLElement, AbortController>()
/** What a press does now: a row's record may be another one since it was drawn. */
const actions = new WeakMap<HTMLElement, () => void>()

/** `v-long-press="open"` */
export const vLongPress: ObjectDirective<HTMLElement, () => void> = {
  mounted(element, { value }) {
    const control = new AbortController()
    const { signal } = control
    ends.set(element, control)
    actions.set(element, value)
    let timer = 0
    let start = { x: 0, y: 0 }
    const end = () => clearTimeout(timer)
    keepCalm(element, signal)
    element.addEventListener(
      'pointerdown',
      ({ clientX: x, clientY: y }) => {
        start = { x, y }
        end()
        timer = window.setTimeout(() => actions.get(element)?.(), HELD)
      },
      { signal },
    )
    element.addEventListener(
      'pointermove',
      ({ clientX, clientY }) => Math.hypot(clientX - start.x, clientY - start.y) > STILL && end(),
      { signal },
    )
    for (const name of ['pointerup', 'pointercancel', 'pointerleave'])
      element.addEventListener(name, end, { signal })
    signal.addEventListener('abort', end)
  },
  updated: (element, { value }) => void actions.set(element, value),
  unmounted: (element) => ends.get(element)?.abort(),
}
