import { appFrame } from './frame'

/** The height of a line of text, and the space around its letters, in px. */
const LINE = 24
const GAP = 4

/** Top and bottom of the line that is being typed. Scrolls the field to it. */
function typedLine(field: HTMLTextAreaElement): number[] {
  const { top, bottom, width } = field.getBoundingClientRect()
  // Browsers don't say where the cursor is, so measure a copy whose text ends there.
  const copy = field.cloneNode() as HTMLTextAreaElement
  // The space hides the placeholder, which may have more lines.
  copy.value = `${field.value.slice(0, field.selectionEnd)} `
  copy.style.cssText = `position: absolute; width: ${width}px; height: 0; min-height: 0; padding-bottom: 0`
  field.after(copy)
  const length = copy.scrollHeight
  copy.remove()
  // The field may have become lower with the page.
  if (length - field.scrollTop > field.clientHeight + GAP) field.scrollTop = length - field.clientHeight
  const end = Math.min(top + length - field.scrollTop, bottom)
  return [end - LINE + GAP, end - GAP]
}

/**
 * Not every web view scrolls the focused field into view, or out from under fixed elements. The submit button is
 * scrolled into view as well, if there is room for both.
 */
function showTyped(): void {
  const line = document.activeElement
  if (!(line instanceof HTMLInputElement || line instanceof HTMLTextAreaElement)) return
  line.form?.querySelector('[type="submit"]')?.scrollIntoView({ block: 'nearest' })
  const { x, y, width, height } = line.getBoundingClientRect()
  const middle = y + height / 2
  const half = LINE / 2 - GAP
  const typed = line instanceof HTMLTextAreaElement ? typedLine(line) : [middle - half, middle + half]
  const isShown = [middle, ...typed].every((at) => document.elementFromPoint(x + width / 2, at) === line)
  if (!isShown) line.scrollIntoView({ block: 'center' })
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
