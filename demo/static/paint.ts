/*
 * Provides the pieces from which pictures are put together: each drawing function returns SVG
 * markup as a string, callers join the strings, with later ones on top, and `svg` wraps the
 * result. `letters` escapes its text itself, so callers pass it raw, also the rows from `lines`.
 * Other arguments go into the markup as they are.
 */
import { createRequire } from 'node:module'
import { hash } from '../lib/hash'

interface IconSet {
  icons: Record<string, { body: string } | undefined>
}
const { icons } = createRequire(import.meta.url)('@iconify-json/ri/icons.json') as IconSet

/** Matching colours, with `other` as a contrast. */
export interface Palette {
  deep: string
  main: string
  light: string
  other: string
}

/**
 * The hash picks by position and length, so adding or moving a palette changes the colours of
 * existing names.
 */
const palettes: Palette[] = [
  { deep: '#0b5f8a', main: '#1b8fc7', light: '#dcf1fb', other: '#ffb454' },
  { deep: '#0d6b63', main: '#1fa596', light: '#dbf5f0', other: '#ff8f6b' },
  { deep: '#3b3f97', main: '#5c63d8', light: '#e7e8fd', other: '#ffc15e' },
  { deep: '#a3432b', main: '#ec7a52', light: '#fdeae3', other: '#2aa7a0' },
  { deep: '#8a5a0a', main: '#eaa52a', light: '#fdf2dc', other: '#4a7fd6' },
  { deep: '#2c6d3a', main: '#55ab62', light: '#e4f5e5', other: '#f6a04d' },
  { deep: '#8b2f5c', main: '#d8618f', light: '#fce7f0', other: '#5a8fe0' },
  { deep: '#2b4a78', main: '#4679bd', light: '#e1ecf9', other: '#f48a63' },
]

export const paletteFor = (name: string) => palettes[hash(name, palettes.length)]

export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`

export const escape = (text: string) => text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

const FONT = "'PingFang SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif"

export interface Lettering {
  x: number
  y: number
  size: number
  fill: string
  bold?: boolean
  anchor?: 'start' | 'middle' | 'end'
  opacity?: number
  serif?: boolean
}

export function letters(
  text: string,
  { x, y, size, fill, bold, anchor = 'start', opacity = 1, serif }: Lettering,
) {
  const font = serif ? "'Songti SC','Noto Serif CJK SC',serif" : FONT
  return `<text x="${x}" y="${y}" font-family="${font}" font-size="${size}" fill="${fill}" opacity="${opacity}" text-anchor="${anchor}" font-weight="${bold ? 700 : 400}">${escape(text)}</text>`
}

/**
 * Chinese has no spaces between words, so the segmenter finds where a line may break.
 */
const words = new Intl.Segmenter('zh', { granularity: 'word' })

/** Splits a caption into lines of similar length, about `length` characters each, between words. */
export function lines(text: string, length: number, most = 2): string[] {
  const rows = text
    .split(/[：:，,、？！]+ */)
    .filter(Boolean)
    .flatMap((part) => {
      // Evens out the lines: 8 characters with a `length` of 6 need two lines, so the aim is 4 and
      // 4, not 6 and 2.
      const size = part.length / Math.ceil(part.length / length)
      const broken = ['']
      for (const { segment } of words.segment(part)) {
        const row = broken.length - 1
        // A word stays on the line if at least half of it fits, so lines can be slightly longer
        // than `size`. A very long first word leaves an empty row, which is filtered out below.
        if (broken[row].length + segment.length / 2 > size) broken.push(segment)
        else broken[row] += segment
      }
      return broken.map((row) => row.trim()).filter(Boolean)
    })
  // Marks that text is missing, and shortens the last row to make room for the dots.
  if (rows.length > most) rows[most - 1] = `${rows[most - 1].slice(0, length - 1)}…`
  return rows.slice(0, most)
}

/** Draws an icon of the app's icon set. */
export function glyph(name: string, x: number, y: number, size: number, fill: string, more = '') {
  // Prefers the filled form, then the exact name, then a general picture, so an unknown name still
  // draws something.
  const body = (icons[`${name}-fill`] ?? icons[name] ?? icons['image-fill'])!.body.replaceAll(
    'currentColor',
    fill,
  )
  // The icons are drawn on a grid of 24, so a size of 48 doubles them.
  return `<g transform="translate(${x} ${y}) scale(${size / 24})" ${more}>${body}</g>`
}

export const hasGlyph = (name: string) => !!(icons[`${name}-fill`] ?? icons[name])

export const circle = (x: number, y: number, r: number, fill: string, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" opacity="${opacity}"/>`

export const box = (
  x: number,
  y: number,
  width: number,
  height: number,
  fill: string,
  round = 0,
  more = '',
) => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" ${more}/>`

export const gradient = (id: string, from: string, to: string, turn = 'x1="0" y1="0" x2="1" y2="1"') =>
  `<defs><linearGradient id="${id}" ${turn}><stop offset="0" stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>`
