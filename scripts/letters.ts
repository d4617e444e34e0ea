import type { Page } from '@playwright/test'

/**
 * Larger letters, as an Android phone's setting makes them in an app: all text grows, and lines with it, while boxes
 * keep their sizes.
 */
export function setLetters(page: Page, percent: number) {
  return page.addInitScript((size) => {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(`html { text-size-adjust: ${size}% !important }`)
    document.adoptedStyleSheets.push(sheet)
  }, percent)
}

/**
 * What can't be read on the page on top, as far as it can be measured: text that is cut off, lies over other text,
 * hangs out of its own button or stands one character a line. What ends in an ellipsis, fades or
 * can be scrolled to gives way.
 */
export function unreadable(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    /** px: letters are a little smaller than their boxes */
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
    const isPainted = ({
      backgroundColor,
      backgroundImage,
      borderLeftWidth,
      boxShadow,
    }: CSSStyleDeclaration) =>
      !/^rgba\(.* 0\)$/.test(backgroundColor) ||
      backgroundImage !== 'none' ||
      parseFloat(borderLeftWidth) > 0 ||
      boxShadow !== 'none'

    const shown = [...document.querySelectorAll('.page:not([inert])')].at(-1)!
    /** What scrolls can be brought into sight from above and below. */
    const width = { left: 0, right: innerWidth, top: -Infinity, bottom: Infinity }
    const screen = { ...width, top: 0, bottom: innerHeight }
    const faults = new Set<string>()
    const lines: Line[] = []

    /** The letters of each line, without the room above and below them. */
    function linesOf(text: Text): Box[] {
      const range = document.createRange()
      range.selectNodeContents(text)
      const size = parseFloat(getComputedStyle(text.parentElement!).fontSize)
      return [...range.getClientRects()].map(({ left, right, top, bottom }) => {
        const middle = (top + bottom) / 2
        return { left, right, top: middle - size / 2, bottom: middle + size / 2 }
      })
    }

    /** What is left of a line after all boxes around it, with what is wrong on the way. */
    function follow(text: Text, line: Box, say: (what: string) => void): Line | undefined {
      const size = line.bottom - line.top
      let seen = line
      let isInItsBox = false
      for (let element = text.parentElement; element && element !== shown; element = element.parentElement) {
        if (element.matches('.page-scroll')) break
        const style = getComputedStyle(element)
        const box = element.getBoundingClientRect()
        if (style.overflowX !== 'visible') {
          const left = shared(seen, box)
          if (isEmpty(left)) return
          const givesWay =
            style.maskImage !== 'none' ||
            style.textOverflow === 'ellipsis' ||
            style.webkitLineClamp !== 'none' ||
            /auto|scroll/.test(style.overflowX + style.overflowY)
          if (!givesWay && hangsOut(seen, box)) say('cut off')
          if (
            style.textOverflow === 'ellipsis' &&
            left.right < seen.right - SLACK &&
            left.right - left.left < 2 * size
          )
            say('shortened to nothing')
          seen = left
        }
        if (!isInItsBox && isPainted(style)) {
          isInItsBox = true
          if (style.display !== 'inline' && hangsOut(seen, box)) say('hangs out')
        }
        if (/fixed|sticky/.test(style.position)) {
          if (hangsOut(seen, style.position === 'fixed' ? screen : width)) say('off the screen')
          return { ...seen, text, layer: element }
        }
      }
      if (hangsOut(seen, width)) say('off the screen')
      return { ...seen, text, layer: null }
    }

    const texts = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const text = texts.currentNode as Text
      const words = text.data.trim()
      const parent = text.parentElement!
      if (
        !words ||
        parent.closest('svg, style, script') ||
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
  })
}
