/** Draws pictures such as posters, certificates and cards. `pen.ts` has the drawing functions. */
import { isNative } from './device'
import { fileAddress } from './files'
import { createPen, type Pen } from './pen'
import { within } from './timing'

async function decode(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  // Without CORS approval from the picture's host, the canvas couldn't be exported.
  image.crossOrigin = 'anonymous'
  image.src = address
  await image.decode()
  return image
}

/** Some hosts, such as that of WeChat's photos, don't allow CORS. Native requests don't need it. */
async function throughPhone(url: string): Promise<string> {
  const { CapacitorHttp } = await import('@capacitor/core')
  const { status, data, headers } = await CapacitorHttp.get({ url, responseType: 'blob' })
  if (status !== 200) throw new Error(`No picture at ${url}`)
  const [, type = 'image/jpeg'] = Object.entries(headers).find(([name]) => /^content-type$/i.test(name)) ?? []
  return `data:${type};base64,${data}`
}

/** Some hosts accept a request and never answer (ms). */
const TIMEOUT = 60_000

/** Loads a picture to draw. Rejects if there is none at the address. */
export async function loadImage(path: string): Promise<HTMLImageElement> {
  const address = await fileAddress(path)
  try {
    return await decode(address)
  } catch (error) {
    if (!/^https?:/.test(address)) throw error
    if (isNative()) return decode(await throughPhone(address))
    // Replaces a cached copy without CORS approval.
    const answer = await fetch(address, { cache: 'reload', signal: AbortSignal.timeout(TIMEOUT) })
    return decode(URL.createObjectURL(await answer.blob()))
  }
}

export type Pictures<Name extends string> = Record<Name, HTMLImageElement | undefined>

/** How long (ms) a drawing waits for an optional picture. */
const PATIENCE = 5000

async function loadIfThere(address?: string): Promise<HTMLImageElement | undefined> {
  if (!address) return
  return within(
    PATIENCE,
    loadImage(address).catch(() => undefined),
  )
}

/**
 * Loads optional pictures in parallel. One without an address, or that fails to load, is undefined: the pen skips it.
 */
export async function loadImages<Name extends string>(
  addresses: Record<Name, string | undefined>,
): Promise<Pictures<Name>> {
  const named = Object.entries<string | undefined>(addresses)
  const loaded = await Promise.all(named.map(async ([name, address]) => [name, await loadIfThere(address)]))
  return Object.fromEntries(loaded)
}

/** As sharp as the screen, and sharp enough to scan a code in the picture. */
const screenSharpness = () => Math.max(2, window.devicePixelRatio || 1)

/** Sets a canvas's size in CSS pixels, each `sharpness` dots wide, and returns its drawing context. */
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
  // Scale by the rounded size. Otherwise a full-size fill ends inside the last row and leaves a grey line.
  context.scale(canvas.width / width, canvas.height / height)
  return context
}

/** Exports the canvas to a file and resolves to its temporary path. */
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
  /** dots per pixel; the screen's by default */
  sharpness?: number
}

/** Draws a picture on a white background and resolves to its temporary path. */
export function drawPicture({ width, height, sharpness }: Sheet, draw: (pen: Pen) => void): Promise<string> {
  const canvas = document.createElement('canvas')
  const pen = createPen(prepareCanvas(canvas, width, height, sharpness))
  pen.fill('#fff', 0, 0, width, height)
  draw(pen)
  return canvasToFile(canvas, 'image/jpeg')
}

/** The current frame of a video as a file. Rejects if the video's host doesn't allow CORS. */
export function frameOf(video: HTMLVideoElement): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.width = video.videoWidth
  canvas.height = video.videoHeight
  canvas.getContext('2d')?.drawImage(video, 0, 0)
  return canvasToFile(canvas, 'image/jpeg')
}
