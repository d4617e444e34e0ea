/**
 * Applies the iPhone's text size setting in the iPhone app, up to what the pages have room for. Android's web view does
 * this itself. The iPhone's only tells how large system text would be, so the app measures that.
 */

/** The size of system text (px) at the default setting. */
const USUAL = 17
const LARGEST = 1.5

function measure(): number {
  const text = document.createElement('span')
  // Ignore the adjustment that the app itself has made.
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
  // Otherwise, a tap on a field with text below 16 px magnifies the whole app for good, even if the field is in a frame.
  document.querySelector<HTMLMetaElement>('meta[name="viewport"]')!.content += ', maximum-scale=1'
  adjust()
  // The user changes the setting outside the app.
  document.addEventListener('visibilitychange', adjust)
}
