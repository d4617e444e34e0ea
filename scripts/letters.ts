import type { Page } from '@playwright/test'

/** Enlarges text as Android's font size setting does in an app: text and lines grow, boxes keep their size. */
export function setLetters(page: Page, percent: number) {
  return page.addInitScript((size) => {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(`html { text-size-adjust: ${size}% !important }`)
    document.adoptedStyleSheets.push(sheet)
  }, percent)
}

/**
 * Finds text on the top page that can't be read: cut off, overlapping other text, sticking out of its button or card, or
 * with one character per line. Text that ends in an ellipsis, fades out or can be scrolled into view is fine.
 */
export const unreadable = (page: Page): Promise<string[]> =>
  // tsx adds calls of a helper `__name` to functions. The page doesn't have it.
  page.evaluate(`(() => { const __name = (made) => made; return (${findUnreadable})() })()`)

/** Runs in the page, so it can't use anything from outside itself. */
function findUnreadable(): string[] {
  /** px: letters are a little smaller than the boxes that are measured */
  const SLACK = 3

  interface Box {
    left: number
    right: number
    top: number
    bottom: number
  }
  interface Line extends Box {
    text: Text
    layer: Element | null
  }

  const shared = (one: Box, other: Box): Box => ({
    left: Math.max(one.left, other.left),
    right: Math.min(one.right, other.right),
    top: Math.max(one.top, other.top),
    bottom: Math.min(one.bottom, other.bottom),
  })
  const isEmpty = ({ left, right, top, bottom }: Box) => right - left <= SLACK || bottom - top <= SLACK
  const hangsOut = (line: Box, box: Box) => {
    const isBeside = line.left < box.left - SLACK || line.right > box.right + SLACK
    return isBeside || line.top < box.top - SLACK || line.bottom > box.bottom + SLACK
  }
  const sticksOutOfCorner = (
    line: Box,
    box: Box,
    { borderTopLeftRadius, borderBottomRightRadius }: CSSStyleDeclaration,
  ) => {
    const half = Math.min(box.right - box.left, box.bottom - box.top) / 2
    const radii = [borderTopLeftRadius, borderBottomRightRadius].map((radius) =>
      Math.min(radius.endsWith('%') ? half : parseFloat(radius), half),
    )
    const radius = Math.min(...radii)
    const [x, y] = [
      Math.max(box.left + radius - line.left, line.right - box.right + radius, 0),
      Math.max(box.top + radius - line.top, line.bottom - box.bottom + radius, 0),
    ]
    return x > 0 && y > 0 && Math.hypot(x, y) > radius + SLACK
  }
  const isPainted = ({ backgroundColor, backgroundImage, borderLeftWidth, boxShadow }: CSSStyleDeclaration) =>
    !/^rgba\(.* 0\)$/.test(backgroundColor) ||
    backgroundImage !== 'none' ||
    parseFloat(borderLeftWidth) > 0 ||
    boxShadow !== 'none'

  const shown = [...document.querySelectorAll('.page:not([inert])')].at(-1)!
  /** The screen's width at any height: the user can scroll up and down. */
  const width = { left: 0, right: innerWidth, top: -Infinity, bottom: Infinity }
  const screen = { ...width, top: 0, bottom: innerHeight }
  const faults = new Set<string>()
  const lines: Line[] = []

  /** Where the page's foot begins when the page is scrolled to the end. */
  const scroller = shown.querySelector('.page-scroll')!
  const foot = shown.querySelector('.page-foot')?.getBoundingClientRect().height ?? 0
  const end = scroller.getBoundingClientRect().top - scroller.scrollTop + scroller.scrollHeight - foot

  /** A box around the letters of each line, without the space above and below them. */
  function linesOf(text: Text): Box[] {
    const range = document.createRange()
    range.selectNodeContents(text)
    const size = parseFloat(getComputedStyle(text.parentElement!).fontSize)
    return [...range.getClientRects()].map(({ left, right, top, bottom }) => {
      const middle = (top + bottom) / 2
      return { left, right, top: middle - size / 2, bottom: middle + size / 2 }
    })
  }

  /** The part of a line that is visible in a box that hides its overflow. */
  function clip(line: Box, box: Box, style: CSSStyleDeclaration, say: (what: string) => void): Box {
    const { maskImage, textOverflow, webkitLineClamp, overflowX, overflowY } = style
    const left = shared(line, box)
    if (isEmpty(left)) return left
    const isShortened = textOverflow === 'ellipsis' && left.right < line.right - SLACK
    if (isShortened && left.right - left.left < 2 * (line.bottom - line.top)) say('shortened to nothing')
    const givesWay =
      isShortened ||
      maskImage !== 'none' ||
      webkitLineClamp !== 'none' ||
      /auto|scroll/.test(overflowX + overflowY)
    if (!givesWay && hangsOut(line, box)) say('cut off')
    return left
  }

  /** The part of a line that is visible in all elements around it. Reports what is wrong through `say`. */
  function follow(text: Text, line: Box, say: (what: string) => void): Line | undefined {
    let seen = line
    let isInItsBox = false
    for (let element = text.parentElement; element && element !== shown; element = element.parentElement) {
      if (element.matches('.page-scroll')) break
      const style = getComputedStyle(element)
      const box = element.getBoundingClientRect()
      if (style.overflowX !== 'visible') seen = clip(seen, box, style, say)
      if (isEmpty(seen)) return
      if (!isInItsBox && isPainted(style)) {
        isInItsBox = true
        if (style.display !== 'inline' && (hangsOut(seen, box) || sticksOutOfCorner(seen, box, style)))
          say('hangs out')
      }
      if (/fixed|sticky/.test(style.position)) {
        if (hangsOut(seen, style.position === 'fixed' ? screen : width)) say('off the screen')
        return { ...seen, text, layer: element }
      }
    }
    if (hangsOut(seen, width)) say('off the screen')
    if (seen.bottom > end + SLACK) say('below the foot')
    return { ...seen, text, layer: null }
  }

  // A picker cuts off the options at its edges. The user can scroll to them. Pages beside the visible one are cut off at
  // its height until they are swiped to.
  const LEFT_OUT = 'svg, style, script, .van-picker-column, .swipe-pages > [inert]'
  const texts = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    const words = text.data.trim()
    const parent = text.parentElement!
    if (
      !words ||
      parent.closest(LEFT_OUT) ||
      !parent.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    )
      continue
    const say = (what: string) => faults.add(`${what}: ${words.slice(0, 20)}`)
    const seenLines = linesOf(text).flatMap((line) => follow(text, line, say) ?? [])
    if (seenLines.length > 1 && words.length < 1.5 * seenLines.length) say('a character a line')
    for (const seen of seenLines) {
      for (const other of lines)
        if (other.text !== text && other.layer === seen.layer && !isEmpty(shared(other, seen)))
          say(`over "${other.text.data.trim().slice(0, 20)}"`)
      lines.push(seen)
    }
  }
  return [...faults]
}
