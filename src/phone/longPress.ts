import type { ObjectDirective } from 'vue'

const HELD = 500
/** A finger that moves further wants to scroll. */
const STILL = 10

/** A finger that rests brings up neither the web view's own menu nor a text selection. */
function keepCalm(element: HTMLElement, signal?: AbortSignal): void {
  element.style.setProperty('-webkit-touch-callout', 'none')
  // Safari and the iPhone's web view have no other name for it.
  element.style.setProperty('-webkit-user-select', 'none')
  element.addEventListener('contextmenu', (event) => event.preventDefault(), { signal })
  signal?.addEventListener('abort', () => {
    element.style.removeProperty('-webkit-touch-callout')
    element.style.removeProperty('-webkit-user-select')
  })
}

/** `v-held` on what is held down for as long as something lasts. */
export const vHeld: ObjectDirective<HTMLElement> = { mounted: (element) => keepCalm(element) }

const ends = new WeakMap<HTMLElement, AbortController>()
/** What a press does now: a row's record may be another one since it was drawn. */
const actions = new WeakMap<HTMLElement, () => void>()

function listen(element: HTMLElement): void {
  const control = new AbortController()
  const { signal } = control
  ends.set(element, control)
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
}

function leave(element: HTMLElement): void {
  ends.get(element)?.abort()
  ends.delete(element)
}

function follow(element: HTMLElement, { value }: { value?: () => void }): void {
  if (!value) return leave(element)
  actions.set(element, value)
  if (!ends.has(element)) listen(element)
}

/** `v-long-press="open"`; without an action a long press selects text, as everywhere. */
export const vLongPress: ObjectDirective<HTMLElement, (() => void) | undefined> = {
  mounted: follow,
  updated: follow,
  unmounted: leave,
}
