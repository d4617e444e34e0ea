import type { ObjectDirective } from 'vue'

const HELD = 500
/** A finger that moves further than this (px) is scrolling. */
const STILL = 10

/** Suppresses the web view's context menu and text selection during a long press. */
function keepCalm(element: HTMLElement, signal?: AbortSignal): void {
  element.style.setProperty('-webkit-touch-callout', 'none')
  // Safari and the iPhone's web view only know the prefixed name.
  element.style.setProperty('-webkit-user-select', 'none')
  element.addEventListener('contextmenu', (event) => event.preventDefault(), { signal })
  signal?.addEventListener('abort', () => {
    element.style.removeProperty('-webkit-touch-callout')
    element.style.removeProperty('-webkit-user-select')
  })
}

/** `v-held`: for a button that the user holds down, such as one that records. */
export const vHeld: ObjectDirective<HTMLElement> = { mounted: (element) => keepCalm(element) }

const ends = new WeakMap<HTMLElement, AbortController>()
/** The current action of each element: the row's data may have changed since it was mounted. */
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

/** `v-long-press="open"`. Without an action, a long press selects text as usual. */
export const vLongPress: ObjectDirective<HTMLElement, (() => void) | undefined> = {
  mounted: follow,
  updated: follow,
  unmounted: leave,
}
