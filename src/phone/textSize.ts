/**
 * In the iPhone's app, letters are as large as the phone's user has set them, up to what the pages have room for. Android's
 * web view sees to that by itself; this one only tells how large a text of the system's own would be.
 */

/** Such a text (px) as long as nobody has changed the setting. */
const USUAL = 17
const LARGEST = 1.5

function measure(): number {
  const text = document.createElement('span')
  // What the app sets for itself must not count.
  text.style.cssText = 'position: absolute; font: -apple-system-body; -webkit-text-size-adjust: none'
  document.documentElement.append(text)
  const size = parseFloat(getComputedStyle(text).fontSize)
  text.remove()
  return size / USUAL
}

function adjust(): void {
  const size = `${Math.round(Math.min(measure(), LARGEST) * 100)}%`
  document.documentElement.style.setProperty('-webkit-text-size-adjust', size)
}

export function followTextSize(): void {
  adjust()
  // The setting is changed outside of the app.
  document.addEventListener('visibilitychange', adjust)
}
