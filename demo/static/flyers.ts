/** Backgrounds of posters. The app writes on them or below them. */
import { box, letters, lines, paletteFor, svg } from './paint'
import { emblem, ground, shapes } from './scenes'

/** `name` is a title and a number, such as "护士资格全程班-2". Leaves space at the top and bottom. */
export function flyer(name: string) {
  const [title] = name.split('-')
  const palette = paletteFor(name)
  const rows = lines(title, 6, 3)
  const end = 230 + rows.length * 84
  return svg(
    600,
    800,
    `${ground(600, 800, palette)}${shapes(name, 600, 800)}
${rows.map((row, at) => letters(row, { x: 48, y: 230 + at * 84, size: 66, fill: '#fff', bold: true })).join('')}
${box(48, end - 40, 72, 8, palette.other, 4)}
${letters('和我一起学', { x: 48, y: end + 22, size: 30, fill: '#fff', opacity: 0.9 })}
${emblem(name, 64, 540, 150, palette)}`,
  )
}

/** A coloured background for posters with much text. */
export function backdrop(name: string) {
  const palette = paletteFor(name)
  return svg(556, 989, `${ground(556, 989, palette)}${shapes(name, 556, 989)}`)
}

/** White text on a transparent background, with the last lines large. */
export function lettering(name: string) {
  const [title, ...rows] = name.split('-')
  return svg(
    750,
    420,
    `${letters(title, { x: 375, y: 150, size: 40, fill: '#fff', anchor: 'middle', opacity: 0.9 })}
${rows.map((row, at) => letters(row, { x: 375, y: 250 + at * 96, size: 80, fill: '#fff', bold: true, anchor: 'middle' })).join('')}`,
  )
}
