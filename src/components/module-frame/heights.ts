/** For contents whose height nobody knows beforehand: what stands below them waits, and does not jump. */
import { loadSanitizer } from '@/components/rich-text/cleaner'
import { pictureSize } from '@/phone/pictureSize'
import { pause } from '@/phone/timing'

/** On a bad line, what has come is worth more than that nothing moves (ms). */
const LONGEST = 4000

/** Resolves when the pictures have come, or will not: with the shape of the last one, width to height. */
export async function picturesReady(addresses: readonly (string | undefined)[]): Promise<number | undefined> {
  let ratio: number | undefined
  const pictures = addresses.map(async (address) => {
    const size = address && (await pictureSize(address).catch(() => undefined))
    if (size) ratio = size.width / size.height
  })
  await Promise.race([Promise.all(pictures), pause(LONGEST)])
  return ratio
}

/** Resolves when `rich-text` shows a text at its whole height. */
export async function textReady(html?: string): Promise<void> {
  if (!html) return
  const sanitize = await Promise.race([loadSanitizer(), pause(LONGEST)])
  if (!sanitize) return
  const text = new DOMParser().parseFromString(sanitize(html), 'text/html')
  await picturesReady(Array.from(text.images, ({ src }) => src))
}
