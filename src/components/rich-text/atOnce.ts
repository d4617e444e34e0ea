/**
 * For pages that are nothing without their texts: imported there, what cleans these comes with the page's own code, and
 * no text arrives after the rest.
 */
import { sanitize } from './cleaner'
import { sanitize as clean } from './sanitizer'

sanitize.value = clean
