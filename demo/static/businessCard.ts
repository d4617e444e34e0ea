/*
 * Composes a 750 by 960 card as one SVG from a school and a teacher. The coloured upper part
 * carries the school's name and a round portrait, the white lower part the contact details and the
 * code. `code` is inserted as it is, so it must be SVG markup and not the text to encode.
 */
import type { Org } from '../school/orgs'
import type { Teacher } from '../school/teachers'
import { bust } from './faces'
import { box, circle, glyph, letters, paletteFor, svg } from './paint'
import { ground, shapes } from './scenes'

/** A consultant's business card with a QR code, to save as a picture. */
export function businessCard(org: Org, { name, sex, position, mobile }: Teacher, code: string): string {
  // Derived from the school's code, so its teachers' cards share their colours.
  const palette = paletteFor(org.ocode)
  // `y` is the text's baseline, so the icon starts 22 above it to stand level with the text.
  const fact = (icon: string, text: string, y: number) =>
    glyph(icon, 56, y - 22, 26, palette.main) + letters(text, { x: 96, y, size: 24, fill: '#4e5562' })
  // Later shapes cover earlier ones: the white box from y = 500 must follow the ground and precede
  // the details. The position starts after the name, at 44 per character: for three characters, x
  // = 76 + 132 = 208.
  return svg(
    750,
    960,
    `${ground(750, 960, palette)}${shapes(org.oname, 750, 500)}
${letters(org.oname, { x: 56, y: 96, size: 32, fill: '#fff', bold: true })}
<defs><clipPath id="face">${circle(375, 300, 140, '#fff')}</clipPath></defs>
${circle(375, 300, 150, '#fff')}<g clip-path="url(#face)">${box(235, 160, 280, 280, '#e9eef5')}<g transform="translate(235 160) scale(2.34)">${bust(`${sex}-teacher-${name}`)}</g></g>
${box(0, 500, 750, 460, '#fff')}
${letters(name, { x: 56, y: 580, size: 44, fill: '#1f2329', bold: true })}
${letters(position, { x: 76 + name.length * 44, y: 580, size: 24, fill: '#676e79' })}
${fact('phone', mobile, 648)}${fact('map-pin', org.address, 698)}
${letters('长按识别小程序码', { x: 56, y: 830, size: 26, fill: '#1f2329', bold: true })}
${letters('这是我的名片，请惠存', { x: 56, y: 872, size: 22, fill: '#676e79' })}
<g transform="translate(514 740)">${code}</g>`,
  )
}
