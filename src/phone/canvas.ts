/** Drawing pictures: posters, certificates, cards. What draws on them is in `pen.ts`. */
import { isNative } from './device'
import { fileAddress } from './files'
import { createPen, type Pen } from './pen'
import { pause } from './timing'

async function decode(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  // A canvas that holds a picture of another host can be exported only when that host agreed to it.
  image.crossOrigin = 'anonymous'
  image.src = address
  await image.decode()
  return image
}

/** Hosts that agree to nothing, such as that of WeChat's photos, still answer the phone itself. */
async function throughPhone(url: string): Promise<string> {
  const { CapacitorHttp } = await import('@capacitor/core')
  const { status, data, headers } = await CapacitorHttp.get({ url, responseType: 'blob' })
  if (status !== 200) throw new Error(`No picture at ${url}`)
  const [, type = 'image/jpeg'] = Object.entries(headers).find(([name]) => /^content-type$/i.test(name)) ?? []
  return `data:${type};base64,${data}`
}

/** A picture ready to be drawn, with its natural `width` and `height`. Rejects when the address holds none. */
export async function loadImage(path: string): Promise<HTMLImageElement> {
  const address = await fileAddress(path)
  try {
    return await decode(address)
  } catch (error) {
    if (!isNative() || !/^https?:/.test(address)) throw error
    return decode(await throughPhone(address))
  }
}

export type Pictures<Name extends string> = Record<Name, HTMLImageElement | undefined>

/** No drawing waits longer (ms) for a picture that it can do without. */
const PATIENCE = 5000

async function loadIfThere(address?: string): Promise<HTMLImageElement | undefined> {
  if (!address) return
  return Promise.race([loadImage(address).catch(() => undefined), pause(PATIENCE)])
}

/**
 * The pictures that a drawing can do without, all asked for at once. One that has no address or doesn't come is left
 * out, and a pen passes over it.
 */
export async function loadImages<Name extends string>(
  addresses: Record<Name, string | undefined>,
): Promise<Pictures<Name>> {
  const named = Object.entries<string | undefined>(addresses)
  const loaded = await Promise.all(named.map(async ([name, address]) => [name, await loadIfThere(address)]))
  return Object.fromEntries(loaded)
}

/** As sharp as the phone's screen, and sharp enough for a code in the picture to be read. */
const screenSharpness = () => Math.max(2, window.devicePixelRatio || 1)

/** Gives a canvas its size in page pixels, each of them `sharpness` dots wide, and returns what draws on it. */
export function prepareCanvas(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
  sharpness = screenSharpness(),
): CanvasRenderingContext2D {
  canvas.width = Math.round(width * sharpness)
  canvas.height = Math.round(height * sharpness)
  canvas.style.width = `${width}px`
  canvas.style.height = `${height}px`
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The canvas can not be drawn on.')
  // By the dots that there are: what fills the drawing would else end within its last row, and leave a grey line.
  context.scale(canvas.width / width, canvas.height / height)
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

export interface Sheet {
  width: number
  height: number
  /** dots a pixel; the phone's own when absent */
  sharpness?: number
}

/** Draws on white, off the page, and answers with the path of the finished file. */
export function drawPicture({ width, height, sharpness }: Sheet, draw: (pen: Pen) => void): Promise<string> {
  const canvas = document.createElement('canvas')
  const pen = createPen(prepareCanvas(canvas, width, height, sharpness))
  pen.fill('#fff', 0, 0, width, height)
  draw(pen)
  return canvasToFile(canvas, 'image/jpeg')
}

/** The picture that a video shows, as a file. Rejects where its host does not give it away. */
export function frameOf(video: HTMLVideoElement): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.width = video.videoWidth
  canvas.height = video.videoHeight
  canvas.getContext('2d')?.drawImage(video, 0, 0)
  return canvasToFile(canvas, 'image/jpeg')
}
