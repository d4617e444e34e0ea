/**
 * Focus for layers over the app: keyboard and screen reader only reach the layer, and Escape closes it. Afterwards the
 * control that opened it has the focus again.
 */
import { nextTick, onScopeDispose, watch } from 'vue'
import { noteOpening } from './hastyTaps'

interface Layer {
  /** the element that gets the focus */
  box: () => Element | null | undefined
  /** the part of the app that can't be used meanwhile; all pages by default */
  below?: () => HTMLElement | undefined
  /** absent if the user has to answer */
  close?: () => unknown
}

const allPages = () => document.querySelector<HTMLElement>('.page-stack') ?? undefined

/** How many layers cover each part of the app. It becomes usable again when none does. */
const counts = new WeakMap<HTMLElement, number>()

function cover(part: HTMLElement | undefined, change: 1 | -1): void {
  if (!part) return
  const count = (counts.get(part) ?? 0) + change
  counts.set(part, count)
  part.inert = count > 0
}

/** Focusing it would open the phone's keyboard. */
const isTyped = (element: HTMLElement) => element.matches('textarea, input:not([readonly])')

const layers: Pick<Layer, 'close'>[] = []

function closeTop(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return
  event.preventDefault()
  layers.at(-1)?.close?.()
}

/** Call this when a layer opens. Returns the function that gives the focus back. */
export function holdFocus({ box: findBox, below: findBelow = allPages, close }: Layer): () => void {
  // A new object each time: the same layer may close and reopen before anything renders.
  const layer = { close }
  const opener = document.activeElement
  let below: HTMLElement | undefined
  let box: Element | null | undefined
  if (!layers.length) document.addEventListener('keydown', closeTop)
  layers.push(layer)
  noteOpening()
  // Neither element exists before the next render.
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

/** The same for a layer in a component. When another layer takes its place, `open` must return a new value. */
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
