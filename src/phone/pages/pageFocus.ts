import { nextTick, watch, type Ref } from 'vue'
import { topPage } from './stack'
import type { OpenPage } from './types'

const isDrawn = (element: Element) => element.getClientRects().length > 0

/**
 * Moves the focus with the pages: to the heading of a new page, or, on the way back, to the control that had it before.
 * Returns the function that focuses the heading.
 */
export function usePageFocus(page: OpenPage, frame: Readonly<Ref<HTMLElement | null>>): () => void {
  let left: Element | null = null

  function focusHeading() {
    const headings = frame.value?.querySelectorAll<HTMLElement>('h1, h2') ?? []
    const heading = Array.from(headings).find(({ textContent }) => textContent.trim())
    // Some pages focus one of their fields.
    if (!heading || topPage.value !== page || frame.value?.contains(document.activeElement)) return
    page.title ||= heading.textContent.trim()
    heading.tabIndex = -1
    heading.focus({ preventScroll: true })
  }

  watch(
    () => topPage.value === page,
    async (isTop) => {
      const { activeElement } = document
      if (!isTop) {
        left = frame.value?.contains(activeElement) ? activeElement : null
        return
      }
      // Until then, the page is still inert.
      await nextTick()
      if (left instanceof HTMLElement && isDrawn(left)) left.focus({ preventScroll: true })
      else focusHeading()
    },
  )
  // Some headings only appear with the page's data. Focus them then, unless the user has moved on.
  watch(
    () => !!page.title,
    (isNamed) => isNamed && !document.activeElement?.closest('[role="dialog"]') && focusHeading(),
    { flush: 'post' },
  )
  return focusHeading
}
