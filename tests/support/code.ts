/** Reads the text of a QR code in a picture. */
import type { Page } from '@playwright/test'

type Squares = boolean[][]

const MASKS: ((row: number, column: number) => boolean)[] = [
  (r, c) => (r + c) % 2 === 0,
  (r) => r % 2 === 0,
  (_, c) => c % 3 === 0,
  (r, c) => (r + c) % 3 === 0,
  (r, c) => (Math.floor(r / 2) + Math.floor(c / 3)) % 2 === 0,
  (r, c) => ((r * c) % 2) + ((r * c) % 3) === 0,
  (r, c) => (((r * c) % 2) + ((r * c) % 3)) % 2 === 0,
  (r, c) => (((r + c) % 2) + ((r * c) % 3)) % 2 === 0,
]

/**
 * Squares without text: the finder patterns with the format bits beside them, the alignment pattern and the timing
 * patterns.
 */
function isFixed(size: number, row: number, column: number): boolean {
  const isNear = (at: number, mark: number) => Math.abs(at - mark) <= 2
  const small = size - 7
  if (row === 6 || column === 6) return true
  if (row < 9 && (column < 9 || column >= size - 8)) return true
  if (row >= size - 8 && column < 9) return true
  return size > 21 && isNear(row, small) && isNear(column, small)
}

/** The text's bits, in pairs of columns from the right, alternately upwards and downwards. */
function bitsOf(squares: Squares): string {
  const size = squares.length
  const mask = [2, 3, 4].reduce((sum, column) => sum * 2 + Number(squares[8][column]), 0) ^ 0b101
  let bits = ''
  let isUpward = true
  for (let right = size - 1; right > 0; right -= 2) {
    if (right === 6) right--
    for (let step = 0; step < size; step++) {
      const row = isUpward ? size - 1 - step : step
      for (const column of [right, right - 1])
        if (!isFixed(size, row, column)) bits += Number(squares[row][column] !== MASKS[mask](row, column))
    }
    isUpward = !isUpward
  }
  return bits
}

/** Reads texts of up to a hundred characters, which are stored in one block. */
export function readSquares(squares: Squares): string {
  const bits = bitsOf(squares)
  const number = (from: number, length: number) => parseInt(bits.slice(from, from + length), 2)
  if (number(0, 4) !== 0b0100) throw new Error('There is no text in the code.')
  return String.fromCharCode(...Array.from({ length: number(4, 8) }, (_, at) => number(12 + 8 * at, 8)))
}

/**
 * The squares of the code in this part of a picture. All measures are fractions of its width; `fromEnd` is the distance
 * of the part's top from the picture's lower edge.
 */
function findSquares(page: Page, picture: string, place: { left: number; fromEnd: number; size: number }) {
  return page.evaluate(
    async ([picture, { left, fromEnd, size }]) => {
      const image = new Image()
      image.src = picture
      await image.decode()
      const { width, height } = image
      const side = Math.floor(size * width)
      const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side })
      const pen = canvas.getContext('2d')!
      pen.drawImage(image, -Math.round(left * width), -Math.round(height - fromEnd * width))
      const { data } = pen.getImageData(0, 0, side, side)
      // Ignore the corners: they lie outside the white circle.
      const isDark = (x: number, y: number) =>
        Math.hypot(x - side / 2, y - side / 2) < side * 0.49 &&
        data[4 * (Math.floor(y) * side + Math.floor(x))] < 128

      const all = Array.from({ length: side }, (_, at) => at)
      const rows = all.filter((y) => all.some((x) => isDark(x, y)))
      const columns = all.filter((x) => all.some((y) => isDark(x, y)))
      const [begin, top] = [columns[0], rows[0]]
      const whole = columns.at(-1)! - begin + 1
      let mark = 0
      while (isDark(begin + mark, top + 1)) mark++
      // A code has 17 squares per side, plus four per version. A finder pattern is seven squares wide.
      const count = 17 + 4 * Math.round(((whole * 7) / mark - 17) / 4)
      const middle = (at: number) => ((at + 0.5) * whole) / count
      return Array.from({ length: count }, (_, row) =>
        Array.from({ length: count }, (_, column) => isDark(begin + middle(column), top + middle(row))),
      )
    },
    [picture, place] as const,
  )
}

export const readCode = async (...asked: Parameters<typeof findSquares>) =>
  readSquares(await findSquares(...asked))
