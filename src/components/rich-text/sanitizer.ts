import createSanitizer, { type Config } from 'dompurify'

/** Formatted text, pictures and sound; nothing that runs, asks for input or restyles the page around it. */
const ALLOWED: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog'],
  FORBID_ATTR: ['id', 'name', 'autoplay'],
}

const sanitizer = createSanitizer(window)
sanitizer.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName !== 'IMG') return
  element.setAttribute('loading', 'lazy')
  // Whoever wrote it described it in the text around it. Without any, a screen reader would read the address.
  if (!element.hasAttribute('alt')) element.setAttribute('alt', '')
})

/** A long list makes its rows anew while it scrolls: their short texts are cleaned once. */
const cleaned = new Map<string, string>()
const MOST_KEPT = 300
const SHORT = 2000

export function sanitize(html: string): string {
  const known = cleaned.get(html)
  if (known !== undefined) return known
  const safe = sanitizer.sanitize(html, ALLOWED)
  if (cleaned.size === MOST_KEPT) cleaned.clear()
  if (html.length < SHORT) cleaned.set(html, safe)
  return safe
}
