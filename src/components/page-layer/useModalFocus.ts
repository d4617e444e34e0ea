import { nextTick, onScopeDispose, watch } from 'vue'
import { usePageRecord, type OpenPage } from '@/phone/pages'

/** How many layers lie over a page: it comes back to life with the last one gone. */
const layers = new WeakMap<OpenPage, number>()

/** Would bring up the phone's keyboard. */
const isTyped = (element: HTMLElement) => element.matches('textarea, input:not([readonly])')

/**
 * While a layer is open, a keyboard and a screen reader find nothing but it. Afterwards they are back at the control
 * that opened it.
 */
export function useModalFocus(isOpen: () => boolean, layer: () => HTMLElement | undefined): void {
  const page = usePageRecord()
  let opener: Element | null = null
  let box: HTMLElement | undefined
  let isHeld = false

  function hold(change: 1 | -1) {
    isHeld = change > 0
    const count = (layers.get(page) ?? 0) + change
    layers.set(page, count)
    if (page.scroller) page.scroller.inert = count > 0
  }

  async function enter() {
    opener = document.activeElement
    await nextTick()
    if (!isOpen() || isHeld) return
    hold(1)
    box = layer()
    box?.focus({ preventScroll: true })
  }

  function leave() {
    if (!isHeld) return
    hold(-1)
    const at = document.activeElement
    const isFree = !at || at === document.body || box?.contains(at)
    if (isFree && opener instanceof HTMLElement && !isTyped(opener)) opener.focus({ preventScroll: true })
  }

  watch(isOpen, (open) => (open ? enter() : leave()), { immediate: true })
  onScopeDispose(leave)
}
