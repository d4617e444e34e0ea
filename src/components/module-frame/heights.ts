/** For content of unknown height: waits until it is known, so that the content below doesn't jump. */
import { loadSanitizer } from '@/components/rich-text/cleaner'
import { pictureSize } from '@/phone/pictureSize'
import { within } from '@/phone/timing'
import { LONGEST } from './useTurn'

/** Resolves when all pictures have loaded or failed, with the aspect ratio of the last one. */
export async function picturesReady(addresses: readonly (string | undefined)[]): Promise<number | undefined> {
  let ratio: number | undefined
  const pictures = addresses.map(async (address) => {
    const size = address && (await pictureSize(address).catch(() => undefined))
    if (size) ratio = size.width / size.height
  })
  await within(LONGEST, Promise.all(pictures))
  return ratio
}

/** Resolves when `rich-text` can show the text at its full height. */
export async function textReady(html?: string): Promise<void> {
  if (!html) return
  const sanitize = await within(LONGEST, loadSanitizer())
  if (!sanitize) return
  const text = new DOMParser().parseFromString(sanitize(html), 'text/html')
  await picturesReady(Array.from(text.images, ({ src }) => src))
}
