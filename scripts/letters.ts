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
