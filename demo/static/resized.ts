/**
 * The storage bucket's copy of a picture for "image/resize,w_200,h_800": it fits into that size. Other steps have no
 * effect.
 */
export async function resized(picture: Buffer, steps: string): Promise<Buffer> {
  const [width, height] = ['w', 'h'].map(
    (side) => Number(new RegExp(`,${side}_(\\d+)`).exec(steps)?.[1]) || undefined,
  )
  // Few requests need it, and loading it takes a while.
  const { default: sharp } = await import('sharp')
  return sharp(picture, { animated: true })
    .autoOrient()
    .resize({ width, height, fit: 'inside', withoutEnlargement: true })
    .toBuffer()
}
