import { watchPostEffect, type Ref } from 'vue'
import { onPageScroll, usePageRecord } from './hooks'

/** Below the page's header and its sticky elements (px). */
const READ_FROM = 100

/** The first visible element below a line, as deep in the DOM as possible. */
function firstBelow(line: number, box: Element): Element | undefined {
  const child = Array.from(box.children).find((part) => {
    const { bottom, height } = part.getBoundingClientRect()
    return height > 0 && bottom > line
  })
  if (!child || child.getBoundingClientRect().top >= line) return child
  return firstBelow(line, child) ?? child
}

/**
 * Keeps what the learner is reading in place while pictures load above it. Not every web view does this itself, and
 * none does in a nested scroller.
 */
export function useKeptPlace(content: Readonly<Ref<HTMLElement | null>>): void {
  const page = usePageRecord()
  let read: Element | undefined
  let place = 0

  const placeOf = (part: Element) => part.getBoundingClientRect().top + (page.scroller?.scrollTop ?? 0)

  function remember() {
    if (!content.value || !page.scroller) return
    read = firstBelow(page.scroller.getBoundingClientRect().top + READ_FROM, content.value)
    place = read ? placeOf(read) : 0
  }

  onPageScroll(remember)

  function keep() {
    // It is hidden or has been replaced, so there is no place to keep.
    if (!read?.getClientRects().length || !page.scroller) return remember()
    const moved = placeOf(read) - place
    place += moved
    if (page.scroller.scrollTop > 0) page.scroller.scrollTop += moved
  }

  watchPostEffect((onCleanup) => {
    if (!content.value) return
    content.value.style.setProperty('overflow-anchor', 'none')
    // No VueUse here: the first page uses this, and would load the library only for it.
    const observer = new ResizeObserver(keep)
    observer.observe(content.value)
    onCleanup(() => observer.disconnect())
  })
}
