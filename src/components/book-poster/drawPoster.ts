/*
 * Draws the quote of the day on a 2D canvas of fixed width and returns what `canvasToFile` makes
 * of it. The pictures are loaded before anything is drawn, and the number of quote lines sets the
 * height. Painting runs from the background through cover, shade and text to the code, and each
 * step relies on what lies beneath it.
 */
import dayjs from 'dayjs'
import { canvasToFile, loadImage, prepareCanvas } from '@/phone/canvas'

export interface PosterData {
  /** who recommends the quote */
  name?: string
  photo?: string
  coverImgUrl?: string
  qrcodeUrl: string
  /** the quote, its lines separated by "|" */
  brief?: string
  /** what the poster is called, at its foot */
  caption?: string
}

const WIDTH = 300
const COVER = 270
const MARGIN = 24
const LINE = 30
const FOOT = 104
const LONGEST_NAME = 6

/**
 * Empty parts are dropped, so "a||b" takes two rows, and a missing quote takes none.
 */
export const linesOf = ({ brief = '' }: PosterData) => brief.split('|').filter(Boolean)

/** A poster without its cover or the learner's photo is still one. */
const loadOptional = (address?: string) => (address ? loadImage(address).catch(() => undefined) : undefined)

/** Fills the box with the middle of the picture. */
function drawCovering(pen: CanvasRenderingContext2D, image: HTMLImageElement, width: number, height: number) {
  // The larger scale leaves no gap. An image of 600 by 400 in a box of 300 by 270 gets 0.675, so
  // about 444 of its 600 columns are used, starting near 78.
  const scale = Math.max(width / image.width, height / image.height)
  const [cutWidth, cutHeight] = [width / scale, height / scale]
  const [left, top] = [(image.width - cutWidth) / 2, (image.height - cutHeight) / 2]
  pen.drawImage(image, left, top, cutWidth, cutHeight, 0, 0, width, height)
}

function drawRound(
  pen: CanvasRenderingContext2D,
  image: HTMLImageElement,
  x: number,
  y: number,
  size: number,
) {
  // A clip stays in force until the state is restored; without the pair, all later drawing would
  // be cut to this circle.
  pen.save()
  pen.beginPath()
  pen.arc(x + size / 2, y + size / 2, size / 2, 0, 2 * Math.PI)
  pen.clip()
  pen.drawImage(image, x, y, size, size)
  pen.restore()
}

/** The day's quote as a picture file: cover, date, lines, who recommends it, and the code that leads there. */
export async function drawPoster(data: PosterData): Promise<string> {
  // Only the code has no fallback: if it fails to load, the whole drawing rejects.
  const [cover, photo, code] = await Promise.all([
    loadOptional(data.coverImgUrl),
    loadOptional(data.photo),
    loadImage(data.qrcodeUrl),
  ])
  const lines = linesOf(data)
  // Three lines give 270 + 24 + 90 + 8 = 392, and the foot makes the canvas 496 high.
  const bottom = COVER + MARGIN + lines.length * LINE + 8
  const canvas = document.createElement('canvas')
  const pen = prepareCanvas(canvas, WIDTH, bottom + FOOT)
  const { fontFamily } = getComputedStyle(document.body)

  function write(text: string, x: number, y: number, font: string, colour: string) {
    pen.font = `${font} ${fontFamily}`
    pen.fillStyle = colour
    // The last argument squeezes a long text into the space up to the right margin instead of
    // letting it run out.
    pen.fillText(text, x, y, WIDTH - x - MARGIN)
  }

  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, WIDTH, bottom + FOOT)
  // Remains visible if there is no cover, so the white date still has a dark ground.
  pen.fillStyle = '#5d7296'
  pen.fillRect(0, 0, WIDTH, COVER)
  if (cover) drawCovering(pen, cover, WIDTH, COVER)

  // Darkens the lowest 110 of the cover, over the picture but under the white date, which would be
  // lost on a bright photo.
  const shade = pen.createLinearGradient(0, COVER - 110, 0, COVER)
  shade.addColorStop(0, 'rgb(0 0 0 / 0%)')
  shade.addColorStop(1, 'rgb(0 0 0 / 45%)')
  pen.fillStyle = shade
  pen.fillRect(0, COVER - 110, WIDTH, 110)

  const today = dayjs()
  write(today.format('MM/DD'), MARGIN, COVER - 38, '600 34px', '#fff')
  write(today.format('YYYY  dddd'), MARGIN, COVER - 18, '13px', '#fff')

  lines.forEach((line, at) => write(line, MARGIN, COVER + MARGIN + 20 + at * LINE, '600 18px', '#1f2329'))

  // The photo's 32 and a gap of 8; without a photo the name moves to the margin.
  const nameLeft = photo ? MARGIN + 40 : MARGIN
  if (photo) drawRound(pen, photo, MARGIN, bottom + 18, 32)
  write(`${(data.name ?? '').slice(0, LONGEST_NAME)}   推荐`, nameLeft, bottom + 39, '13px', '#4e5562')
  write(data.caption ?? '墨岚 · 每 / 日 / 一 / 签', MARGIN, bottom + 76, '11px', '#8f959e')
  pen.drawImage(code, WIDTH - MARGIN - 68, bottom + 14, 68, 68)
  return canvasToFile(canvas)
}
