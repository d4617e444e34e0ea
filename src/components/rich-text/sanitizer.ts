import createSanitizer, { type Config } from 'dompurify'
import { userPicture } from '@/kernel_module/utils/trustedSites'

/** Allows formatted text, pictures and sound, but no scripts, no input fields and no styles for the page around it. */
const ALLOWED = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog'],
  FORBID_ATTR: ['id', 'name', 'autoplay'],
} satisfies Config

/**
 * In learners' texts, only the `src` of an <img> can load something, so that `userPicture` can check it. With the app's
 * own classes, a question could show an answer that no teacher has written.
 */
const ALLOWED_TO_LEARNERS: Config = {
  ...ALLOWED,
  FORBID_TAGS: [...ALLOWED.FORBID_TAGS, 'video', 'audio', 'picture'],
  FORBID_ATTR: [...ALLOWED.FORBID_ATTR, 'style', 'srcset', 'background', 'class'],
  ALLOW_DATA_ATTR: false,
}

/** Dots. Sharp phones have three per pixel. */
const PICTURE_WIDTH = 1080

const MOST_KEPT = 300
const SHORT = 2000

function createCleaner(allowed: Config, pictureOf = (address: string): string | undefined => address) {
  const sanitizer = createSanitizer(window)
  sanitizer.addHook('afterSanitizeAttributes', (element) => {
    if (element.tagName !== 'IMG') return
    const address = pictureOf(element.getAttribute('src') ?? '')
    if (address) element.setAttribute('src', address)
    else element.removeAttribute('src')
    element.setAttribute('loading', 'lazy')
    // Without an `alt` attribute, screen readers would read the picture's address.
    if (!element.hasAttribute('alt')) element.setAttribute('alt', '')
  })

  /** Cache short texts: a long list renders its rows again and again while it scrolls. */
  const cleaned = new Map<string, string>()
  return (html: string): string => {
    const known = cleaned.get(html)
    if (known !== undefined) return known
    const safe = sanitizer.sanitize(html, allowed)
    if (cleaned.size === MOST_KEPT) cleaned.clear()
    if (html.length < SHORT) cleaned.set(html, safe)
    return safe
  }
}

const clean = createCleaner(ALLOWED)
const cleanLearners = createCleaner(ALLOWED_TO_LEARNERS, (address) => userPicture(address, PICTURE_WIDTH))

export const sanitize = (html: string, isFromLearner?: boolean): string =>
  isFromLearner ? cleanLearners(html) : clean(html)
