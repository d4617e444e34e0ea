import { fileAddress } from './files'

/** The size of any picture. This also loads it into the browser's cache. Rejects if there is none at the address. */
export async function pictureSize(path: string): Promise<{ width: number; height: number }> {
  const image = new Image()
  image.src = await fileAddress(path)
  await image.decode()
  return { width: image.naturalWidth, height: image.naturalHeight }
}
