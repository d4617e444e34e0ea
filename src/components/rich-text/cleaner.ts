import { shallowRef } from 'vue'

/** Makes formatted text safe. Nothing until its code has come; after that, every text shows at once. */
export const sanitize = shallowRef<(html: string) => string>()

export async function loadSanitizer(): Promise<(html: string) => string> {
  sanitize.value ??= (await import('./sanitizer')).sanitize
  return sanitize.value
}
