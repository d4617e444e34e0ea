import { appFrame } from './frame'

/**
 * Not every phone's web view moves the line that is typed in into sight by itself, nor from under what is fixed. The
 * button that sends it comes along where there is room for both.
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
 * The app ends above the keyboard. Most phones make the page smaller for that; where the keyboard is laid over the page,
 * which only the visual viewport tells, the app makes itself smaller.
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
