/** Drawing pictures: posters, certificates, cards. */
import { fileAddress } from './files'

/** A picture ready to be drawn, with its natural `width` and `height`. Rejects when the address holds none. */
export async function loadImage(path: string): Promise<HTMLImageElement> {
  const image = new Image()
  // A canvas that holds a picture of another host can be exported only when that host agreed to it.
  image.crossOrigin = 'anonymous'
  image.src = await fileAddress(path)
  await image.decode()
  return image
}

/** Gives a canvas its size in page pixels, sharp on the phone's own, and returns what draws on it. */
export function prepareCanvas(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
): CanvasRenderingContext2D {
  const scale = Math.max(2, window.devicePixelRatio || 1)
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  canvas.style.width = `${width}px`
  canvas.style.height = `${height}px`
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The canvas can not be drawn on.')
  context.scale(scale, scale)
  return context
}

/** Writes the canvas to a picture file and answers with its temporary path. */
export function canvasToFile(canvas: HTMLCanvasElement, type: 'image/png' | 'image/jpeg' = 'image/png') {
  return new Promise<string>((resolve, reject) => {
    canvas.toBlob(
      (picture) =>
        picture
          ? resolve(URL.createObjectURL(picture))
          : reject(new Error('The canvas can not be exported.')),
      type,
      0.9,
    )
  })
}
