import { nextTick, watch, type Ref } from 'vue'
import { topPage } from './stack'
import type { OpenPage } from './types'

const isDrawn = (element: Element) => element.getClientRects().length > 0

/**
 * Where a keyboard and a screen reader are after a step from page to page: at the heading of a new page, and back at the
 * control that one left. Hands back what leads to the heading.
 */
export function usePageFocus(page: OpenPage, frame: Readonly<Ref<HTMLElement | null>>): () => void {
  let left: Element | null = null

  function focusHeading() {
    const headings = frame.value?.querySelectorAll<HTMLElement>('h1, h2') ?? []
    const heading = Array.from(headings).find(({ textContent }) => textContent.trim())
    // Some pages begin in a field of theirs.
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
      // Until then a covered page rests.
      await nextTick()
      if (left instanceof HTMLElement && isDrawn(left)) left.focus({ preventScroll: true })
      else focusHeading()
    },
  )
  // Some headings come with what the page shows: whoever has not gone on begins there all the same.
  watch(
    () => !!page.title,
    (isNamed) => isNamed && !document.activeElement?.closest('[role="dialog"]') && focusHeading(),
    { flush: 'post' },
  )
  return focusHeading
}
