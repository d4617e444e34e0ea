/** For contents whose height nobody knows beforehand: what stands below them waits, and does not jump. */
import { loadSanitizer } from '@/components/rich-text/cleaner'
import { pictureSize } from '@/phone/pictureSize'

/** On a bad line, the text is worth more than that nothing moves (ms). */
const LONGEST = 4000

/** Resolves when the pictures have come, or will not. */
export async function picturesReady(addresses: readonly (string | undefined)[]): Promise<void> {
  const pictures = addresses.map((address) => address && pictureSize(address).catch(() => {}))
  await Promise.race([Promise.all(pictures), new Promise((resolve) => setTimeout(resolve, LONGEST))])
}

/** Resolves when `rich-text` shows a text at its whole height. */
export async function textReady(html?: string): Promise<void> {
  if (!html) return
  const sanitize = await loadSanitizer()
  const text = new DOMParser().parseFromString(sanitize(html), 'text/html')
  await picturesReady(Array.from(text.images, ({ src }) => src))
}
