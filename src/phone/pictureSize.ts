import { fileAddress } from './files'

/** How large a picture is, wherever it comes from; the phone has it then. Rejects when the address holds none. */
export async function pictureSize(path: string): Promise<{ width: number; height: number }> {
  const image = new Image()
  image.src = await fileAddress(path)
  await image.decode()
  return { width: image.naturalWidth, height: image.naturalHeight }
}
