/**
 * While something lies over the app, a keyboard and a screen reader find nothing but that, and "Escape" closes it.
 * Afterwards they are back at the control that opened it.
 */
import { nextTick, onScopeDispose, watch } from 'vue'

interface Layer {
  /** the box that takes the focus */
  box: () => Element | null | undefined
  /** what rests meanwhile: without a word all pages */
  below?: () => HTMLElement | undefined
  /** whatever must be answered can't be closed */
  close?: () => unknown
}

const allPages = () => document.querySelector<HTMLElement>('.page-stack') ?? undefined

/** How many layers lie over a part of the app: it comes back to life with the last one gone. */
const counts = new WeakMap<HTMLElement, number>()

function cover(part: HTMLElement | undefined, change: 1 | -1): void {
  if (!part) return
  const count = (counts.get(part) ?? 0) + change
  counts.set(part, count)
  part.inert = count > 0
}

/** Would bring up the phone's keyboard. */
const isTyped = (element: HTMLElement) => element.matches('textarea, input:not([readonly])')

const layers: Pick<Layer, 'close'>[] = []

function closeTop(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return
  event.preventDefault()
  layers.at(-1)?.close?.()
}

/** From the moment that a layer opens; hands back what gives the focus back. */
export function holdFocus({ box: findBox, below: findBelow = allPages, close }: Layer): () => void {
  // Of its own, as the same layer may close and open again before anything is drawn.
  const layer = { close }
  const opener = document.activeElement
  let below: HTMLElement | undefined
  let box: Element | null | undefined
  if (!layers.length) document.addEventListener('keydown', closeTop)
  layers.push(layer)
  // Only then both are drawn.
  void nextTick(() => {
    if (!layers.includes(layer)) return
    below = findBelow()
    cover(below, 1)
    box = findBox()
    if (box instanceof HTMLElement) box.focus({ preventScroll: true })
  })

  return function giveBack() {
    const at = layers.indexOf(layer)
    if (at < 0) return
    layers.splice(at, 1)
    if (!layers.length) document.removeEventListener('keydown', closeTop)
    cover(below, -1)
    const held = document.activeElement
    const isFree = !held || held === document.body || box?.contains(held)
    if (isFree && opener instanceof HTMLElement && !isTyped(opener)) opener.focus({ preventScroll: true })
  }
}

/** The same for a layer of a component. One that takes another's place has another `open`. */
export function useModalFocus(open: () => unknown, layer: Layer): void {
  let giveBack = () => {}
  watch(
    open,
    (isOpen) => {
      giveBack()
      giveBack = isOpen ? holdFocus(layer) : () => {}
    },
    { immediate: true },
  )
  onScopeDispose(() => giveBack())
}
