/*
 * Copies text with the plugin in the native app, otherwise with the browser's API, and through a
 * selected textarea if that fails.
 */
import { isNative } from './device'

/** Fallback for pages served over plain http, where `navigator.clipboard` doesn't exist. */
function copySelection(text: string): void {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position:fixed;top:0;opacity:0'
  // Only a field inside the document can be selected and copied.
  document.body.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (!isCopied) throw new Error('The browser refused to copy.')
}

export async function setClipboard(text: string): Promise<void> {
  if (isNative()) {
    const { Clipboard } = await import('@capacitor/clipboard')
    return Clipboard.write({ string: text })
  }
  try {
    // A missing navigator.clipboard throws here, too, and so reaches the fallback.
    await navigator.clipboard.writeText(text)
  } catch {
    copySelection(text)
  }
}
