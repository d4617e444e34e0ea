import { appFrame } from './frame'

/**
 * Not every web view scrolls the focused field into view, or out from under fixed elements. The submit button is
 * scrolled into view as well, if there is room for both.
 */
function showTyped(): void {
  const line = document.activeElement
  if (!(line instanceof HTMLInputElement || line instanceof HTMLTextAreaElement)) return
  line.form?.querySelector('[type="submit"]')?.scrollIntoView({ block: 'nearest' })
  const { x, y, width, height } = line.getBoundingClientRect()
  const shown = document.elementFromPoint(x + width / 2, y + height / 2)
  if (shown !== line) line.scrollIntoView({ block: 'center' })
}

/**
 * Ends the app above the keyboard. Most phones shrink the page for it. On others the keyboard covers the page, and only
 * the visual viewport gets smaller: then the app shrinks itself.
 *
 * In the iPhone app, `@capacitor/keyboard` shrinks the page. It only has to be installed, so nothing imports it.
 */
export function keepAboveKeyboard(): void {
  const view = window.visualViewport

  function fit() {
    if (!view) return
    const covered = Math.round(window.innerHeight - view.height * view.scale - view.offsetTop)
    appFrame().style.cssText = covered > 0 ? `height: calc(100% - ${covered}px); --safe-bottom: 0px` : ''
    showTyped()
  }
  for (const change of ['resize', 'scroll']) view?.addEventListener(change, fit)
  window.addEventListener('resize', showTyped)
}
