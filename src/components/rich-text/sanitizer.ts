import createSanitizer, { type Config } from 'dompurify'

/** Allows formatted text, pictures and sound, but no scripts, no input fields and no styles for the page around it. */
const ALLOWED: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog'],
  FORBID_ATTR: ['id', 'name', 'autoplay'],
}

const sanitizer = createSanitizer(window)
sanitizer.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName !== 'IMG') return
  element.setAttribute('loading', 'lazy')
  // Without an `alt` attribute, screen readers would read the picture's address.
  if (!element.hasAttribute('alt')) element.setAttribute('alt', '')
})

/** Cache short texts: a long list renders its rows again and again while it scrolls. */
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
