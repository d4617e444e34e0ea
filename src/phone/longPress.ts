import type { ObjectDirective } from 'vue'

const HELD = 500
/** A finger that moves further wants to scroll. */
const STILL = 10

const ends = new WeakMap<HTMLElement, AbortController>()

/** `v-long-press="open"`: a finger that rests brings up neither the web view's own menu nor a text selection. */
export const vLongPress: ObjectDirective<HTMLElement, () => void> = {
  mounted(element, binding) {
    const control = new AbortController()
    const { signal } = control
    ends.set(element, control)
    let timer = 0
    let start = { x: 0, y: 0 }
    const end = () => clearTimeout(timer)
    element.style.setProperty('-webkit-touch-callout', 'none')
    element.style.userSelect = 'none'
    element.addEventListener(
      'pointerdown',
      ({ clientX: x, clientY: y }) => {
        start = { x, y }
        end()
        timer = window.setTimeout(() => binding.value(), HELD)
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
    element.addEventListener('contextmenu', (event) => event.preventDefault(), { signal })
    signal.addEventListener('abort', end)
  },
  unmounted: (element) => ends.get(element)?.abort(),
}
