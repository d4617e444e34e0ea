import createSanitizer, { type Config } from 'dompurify'

/** Formatted text, pictures and sound; nothing that runs, asks for input or restyles the page around it. */
const ALLOWED: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog'],
  FORBID_ATTR: ['id', 'name', 'autoplay'],
}

const sanitizer = createSanitizer(window)
sanitizer.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName === 'IMG') element.setAttribute('loading', 'lazy')
})

export const sanitize = (html: string): string => sanitizer.sanitize(html, ALLOWED)
