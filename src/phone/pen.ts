/** What a drawing is made of. Places and sizes are pixels from the picture's upper left corner. */
import { pieceOf } from './drawnText'

export interface Lettering {
  size: number
  colour?: string
  weight?: number | 'bold'
  /** before the app's own, which writes what this one doesn't have */
  family?: string
  /** what `x` is of the text */
  align?: 'left' | 'center' | 'right'
  /** `y` is the text's upper edge, not the line that it stands on */
  isBelow?: boolean
  /** a wider text is squeezed into this width */
  within?: number
}

type Picture = HTMLImageElement | undefined

/** The family of most posters; where a phone lacks it, the app's own writes. */
export const POSTER_FONT = "'Source Han Sans CN'"

/** Part of its size that a text keeps when room is short. */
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

  /** A rectangle; with a radius its corners are round, with half its height it is a capsule. */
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

  /** What is drawn shows inside the circle only. */
  function inCircle(x: number, y: number, size: number, draw: () => void) {
    apart(() => {
      context.beginPath()
      context.arc(x + size / 2, y + size / 2, size / 2, 0, 2 * Math.PI)
      context.clip()
      draw()
    })
  }

  /** A picture that there isn't is passed over, here and in `round`. */
  function picture(image: Picture, x: number, y: number, width: number, height: number) {
    if (image) context.drawImage(image, x, y, width, height)
  }

  /** Cut to a circle. `ground` is seen where the picture is transparent. */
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

  /** Lines that don't go beyond the width: smaller together, as long as they can be read, and what is longer still is cut. */
  function fit(lines: string[], lettering: Lettering, width: number) {
    const widest = Math.max(...lines.map((line) => widthOf(line, lettering)))
    // All is measured in the letters as they came: smaller ones turn out a hair wider than reckoned, and would be cut for it.
    const room = Math.min(Math.max(width, widest), width / SMALLEST)
    return {
      lines: lines.map((line) => shorten(line, lettering, room)),
      lettering: { ...lettering, size: (lettering.size * width) / room },
    }
  }

  return { context, fill, outline, inCircle, picture, round, write, widthOf, fit }
}

/** Places on a design of so many columns and rows that is stretched over the whole picture. */
export const designGrid = (sheet: { width: number; height: number }, columns: number, rows: number) => ({
  x: (units: number) => (units * sheet.width) / columns,
  y: (units: number) => (units * sheet.height) / rows,
})
