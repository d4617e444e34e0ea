import createSanitizer, { type Config } from 'dompurify'
import { userPicture } from '@/kernel_module/utils/trustedSites'

/** Allows formatted text, pictures and sound, but no scripts, no input fields and no styles for the page around it. */
const ALLOWED = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select', 'dialog'],
  FORBID_ATTR: ['id', 'name', 'autoplay'],
} satisfies Config

/** In learners' texts, only the `src` of an <img> can load something, so that `userPicture` can check it. */
const ALLOWED_TO_LEARNERS: Config = {
  ...ALLOWED,
  FORBID_TAGS: [...ALLOWED.FORBID_TAGS, 'video', 'audio', 'picture'],
  FORBID_ATTR: [...ALLOWED.FORBID_ATTR, 'style', 'srcset', 'background'],
}

const MOST_KEPT = 300
const SHORT = 2000

function createCleaner(allowed: Config, mayLoad: (address: string) => boolean = () => true) {
  const sanitizer = createSanitizer(window)
  sanitizer.addHook('afterSanitizeAttributes', (element) => {
    if (element.tagName !== 'IMG') return
    if (!mayLoad(element.getAttribute('src') ?? '')) element.removeAttribute('src')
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
const cleanLearners = createCleaner(ALLOWED_TO_LEARNERS, (address) => !!userPicture(address))

export const sanitize = (html: string, isFromLearner?: boolean): string =>
  isFromLearner ? cleanLearners(html) : clean(html)
