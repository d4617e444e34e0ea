/**
 * Import this on pages that are useless without their texts: the sanitizer then loads with the page's own chunk, and no
 * text appears later than the rest.
 */
import { sanitize } from './cleaner'
import { sanitize as clean } from './sanitizer'

sanitize.value = clean
