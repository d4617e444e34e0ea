import { watchPostEffect, type Ref } from 'vue'
import { onPageScroll, usePageRecord } from './hooks'

/** Below the page's header and what sticks to it, px. */
const READ_FROM = 100

/** The first thing that is read below a line, as small as it can be told apart. */
function firstBelow(line: number, box: Element): Element | undefined {
  const child = Array.from(box.children).find((part) => {
    const { bottom, height } = part.getBoundingClientRect()
    return height > 0 && bottom > line
  })
  if (!child || child.getBoundingClientRect().top >= line) return child
  return firstBelow(line, child) ?? child
}

/**
 * What is being read stays where it is while pictures above it arrive. Not every web view sees to that, and none within
 * a part that scrolls by itself.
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
    // Hidden, or replaced by something else: there is no place to keep.
    if (!read?.getClientRects().length || !page.scroller) return remember()
    const moved = placeOf(read) - place
    place += moved
    if (page.scroller.scrollTop > 0) page.scroller.scrollTop += moved
  }

  watchPostEffect((onCleanup) => {
    if (!content.value) return
    content.value.style.setProperty('overflow-anchor', 'none')
    // By hand: the first screen keeps its place, too, and has no other use for the library that has a helper for it.
    const observer = new ResizeObserver(keep)
    observer.observe(content.value)
    onCleanup(() => observer.disconnect())
  })
}
