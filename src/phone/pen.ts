/** Drawing functions for `canvas.ts`. Positions and sizes are pixels from the picture's upper left corner. */
import { pieceOf } from './drawnText'

export interface Lettering {
  size: number
  colour?: string
  weight?: number | 'bold'
  /** the preferred font; the app's own is the fallback */
  family?: string
  /** which part of the text is at `x` */
  align?: 'left' | 'center' | 'right'
  /** `y` is the text's upper edge instead of its baseline */
  isBelow?: boolean
  /** wider text is squeezed into this width */
  within?: number
}

type Picture = HTMLImageElement | undefined

/** The font of most posters. Phones without it fall back to the app's own. */
export const POSTER_FONT = "'Source Han Sans CN'"

/** How far `fit` may shrink text, as a part of its size. */
const SMALLEST = 2 / 3

export type Pen = ReturnType<typeof createPen>

export function createPen(context: CanvasRenderingContext2D) {
  const ownFamily = getComputedStyle(document.body).fontFamily

  function apart(draw: () => void) {
    context.save()
    draw()
    context.restore()
  }

  const fontOf = ({ size, weight = 400, family }: Lettering) =>
    `${weight} ${size}px ${family ? `${family}, ` : ''}${ownFamily}`

  /** A rectangle. With a radius, its corners are round; with half its height as radius, it is a capsule. */
  function fill(colour: string, x: number, y: number, width: number, height: number, radius = 0) {
    apart(() => {
      context.fillStyle = colour
      context.beginPath()
      context.roundRect(x, y, width, height, radius)
      context.fill()
    })
  }

  function outline(colour: string, x: number, y: number, width: number, height: number, thickness = 1) {
    apart(() => {
      context.strokeStyle = colour
      context.lineWidth = thickness
      context.strokeRect(x, y, width, height)
    })
  }

  /** Clips what `draw` draws to a circle. */
  function inCircle(x: number, y: number, size: number, draw: () => void) {
    apart(() => {
      context.beginPath()
      context.arc(x + size / 2, y + size / 2, size / 2, 0, 2 * Math.PI)
      context.clip()
      draw()
    })
  }

  /** Skips a missing picture, as `round` does. */
  function picture(image: Picture, x: number, y: number, width: number, height: number) {
    if (image) context.drawImage(image, x, y, width, height)
  }

  /** Draws a picture as a circle. `ground` shows where the picture is transparent. */
  function round(image: Picture, x: number, y: number, size: number, ground?: string) {
    if (!image) return
    inCircle(x, y, size, () => {
      if (ground) fill(ground, x, y, size, size)
      picture(image, x, y, size, size)
    })
  }

  function write(text: string | number | undefined, x: number, y: number, lettering: Lettering) {
    apart(() => {
      context.font = fontOf(lettering)
      context.fillStyle = lettering.colour ?? '#000'
      context.textAlign = lettering.align ?? 'left'
      context.textBaseline = lettering.isBelow ? 'top' : 'alphabetic'
      context.fillText(String(text ?? ''), x, y, lettering.within)
    })
  }

  function widthOf(text: string, lettering: Lettering): number {
    let width = 0
    apart(() => {
      context.font = fontOf(lettering)
      width = context.measureText(text).width
    })
    return width
  }

  function shorten(line: string, lettering: Lettering, width: number): string {
    if (widthOf(line, lettering) <= width) return line
    let length = line.length - 1
    while (length && widthOf(`${pieceOf(line, 0, length)}…`, lettering) > width) length -= 1
    return `${pieceOf(line, 0, length)}…`
  }

  /**
   * Fits lines into the width: shrinks all of them together while they stay legible, then cuts what is still too long.
   */
  function fit(lines: string[], lettering: Lettering, width: number) {
    const widest = Math.max(...lines.map((line) => widthOf(line, lettering)))
    // Measure at the original size: shrunk text is slightly wider than calculated, and would be cut.
    const room = Math.min(Math.max(width, widest), width / SMALLEST)
    return {
      lines: lines.map((line) => shorten(line, lettering, room)),
      lettering: { ...lettering, size: (lettering.size * width) / room },
    }
  }

  return { context, fill, outline, inCircle, picture, round, write, widthOf, fit }
}

/** Converts the units of a design with so many columns and rows into pixels of the picture. */
export const designGrid = (sheet: { width: number; height: number }, columns: number, rows: number) => ({
  x: (units: number) => (units * sheet.width) / columns,
  y: (units: number) => (units * sheet.height) / rows,
})
