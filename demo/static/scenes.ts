/*
 * Draws pictures as SVG text from little more than a name. A painter splits the name where its
 * parts matter, gets colours, an icon and an arrangement from it, and joins the fragments into one
 * drawing of fixed size. ground, shapes and emblem return such fragments, while the other exported
 * functions wrap theirs in svg. SVG paints in the order of the text, so the background has to come
 * first and whatever should lie on top last. Nothing here uses the clock or chance: variety comes
 * from the name alone.
 */
import { hash } from '../lib/hash'
import { emblemFor } from './emblems'
import { bust } from './faces'
import { box, circle, escape, glyph, gradient, letters, lines, type Palette, paletteFor, svg } from './paint'

/** Splits a name such as "护士资格-考点精讲" into group and title. */
function captionOf(name: string): [group: string, title: string] {
  // Only the first hyphen counts: "a-b-c" becomes "a" and "b-c". A name without one is all title,
  // with an empty group.
  const cut = name.indexOf('-')
  return cut < 0 ? ['', name] : [name.slice(0, cut), name.slice(cut + 1)]
}

/**
 * The id g links the gradient to the box it fills. A painter that uses this and adds a gradient of
 * its own needs another id.
 */
export const ground = (width: number, height: number, { deep, main }: Palette) =>
  `${gradient('g', main, deep)}${box(0, 0, width, height, 'url(#g)')}`

/** Large, soft shapes in one of four arrangements. */
export function shapes(name: string, width: number, height: number, fill = '#fff') {
  // Sizes follow the height and positions mostly the width, so one arrangement suits wide and tall
  // pictures. On a cover of 640 by 360, the first circle has its centre at x 524.8 and a radius of
  // 223.2. It reaches x 748, and the picture's edge cuts it off.
  const ways = [
    () =>
      circle(width * 0.82, height * 0.2, height * 0.62, fill, 0.1) +
      circle(width * 0.05, height, height * 0.4, fill, 0.08),
    () =>
      box(
        width * 0.58,
        -height * 0.2,
        height * 1.1,
        height * 1.1,
        fill,
        height * 0.2,
        'opacity=".1" transform="rotate(18)"',
      ) + circle(width * 0.12, height * 0.05, height * 0.22, fill, 0.08),
    () =>
      `<path d="M0 ${height * 0.78}Q${width * 0.25} ${height * 0.52} ${width * 0.5} ${height * 0.76}T${width} ${height * 0.62}V${height}H0Z" fill="${fill}" opacity=".1"/>` +
      circle(width * 0.9, height * 0.12, height * 0.2, fill, 0.12),
    () =>
      [0.42, 0.62, 0.82]
        .map(
          (size) =>
            `<circle cx="${width * 0.78}" cy="${height * 0.5}" r="${height * size}" fill="none" stroke="${fill}" stroke-width="${height * 0.06}" opacity=".09"/>`,
        )
        .join(''),
  ]
  // The name picks the arrangement, so moving or adding entries changes the pictures of existing
  // names. hash has to return a whole number from 0 to below its second argument, and only the
  // chosen function runs.
  return ways[hash(name, ways.length)]()
}

/** The icon on a white card, with some small shapes around it. */
export function emblem(name: string, x: number, y: number, size: number, { main, other }: Palette) {
  // Nine values moved down by four: a tilt from -4 to 4 degrees.
  const tilt = hash(name, 9) - 4
  const card = box(0, 0, size, size, '#fff', size * 0.24)
  const shade = box(size * 0.04, size * 0.07, size, size, '#000', size * 0.24, 'opacity=".1"')
  // The group moves to x and y first, so what is inside counts from the card's own corner, and the
  // rotation turns around the card's centre. The shade comes before the card, or it would cover
  // it. The small shapes stay outside the group: they use the picture's coordinates and don't
  // tilt.
  return `<g transform="translate(${x} ${y}) rotate(${tilt} ${size / 2} ${size / 2})">${shade}${card}${glyph(emblemFor(name), size * 0.2, size * 0.2, size * 0.6, main)}</g>
${circle(x + size * 1.04, y + size * 0.06, size * 0.12, other)}${circle(x - size * 0.1, y + size * 0.86, size * 0.07, '#fff', 0.8)}
${box(x + size * 0.94, y + size * 0.92, size * 0.2, size * 0.07, '#fff', size * 0.035, 'opacity=".7"')}`
}

/** Large text, because most lists show it very small. */
export function cover(name: string) {
  const [group, title] = captionOf(name)
  // The group and the title's first two characters choose the colours, so covers that share both
  // look related.
  const palette = paletteFor(group + title.slice(0, 2))
  const rows = lines(title, 5)
  // Rows of up to five characters get the full 54. Longer ones shrink: eight characters get 310 /
  // 8 = 38.75. If a character is as wide as the size, a row ends by x 386, short of the emblem at
  // 416.
  const size = Math.min(54, 310 / Math.max(...rows.map((row) => row.length)))
  // y is the baseline of the first row. One row starts lower, to stay near the middle. The bar
  // follows 36 below the last baseline: at 240 for one row, at 274 for two.
  const top = rows.length > 1 ? 168 : 204
  return svg(
    640,
    360,
    `${ground(640, 360, palette)}${shapes(title, 640, 360)}
${rows.map((row, at) => letters(row, { x: 76, y: top + at * 70, size, fill: '#fff', bold: true })).join('')}
${box(76, top + rows.length * 70 - 34, 60, 8, palette.other, 4)}
${emblem(title, 416, 106, 146, palette)}`,
  )
}

/**
 * The button is drawn unless the caller passes isLink: false. The empty default object allows a
 * call with the name alone.
 */
export function banner(name: string, { isLink = true } = {}) {
  const [group, title] = captionOf(name)
  const palette = paletteFor(name)
  const rows = lines(title, 9)
  const top = rows.length > 1 ? 128 : 154
  // Its top is 32 below the last baseline. With two rows, these are at 128 and 186, and the button
  // reaches from 218 to 260 of 300.
  const button = `${box(48, top + rows.length * 58 - 26, 132, 42, palette.other, 21)}${letters('去看看', { x: 114, y: top + rows.length * 58 + 3, size: 21, fill: '#fff', bold: true, anchor: 'middle' })}`
  return svg(
    750,
    300,
    `${ground(750, 300, palette)}${shapes(name, 750, 300)}
${letters(group, { x: 48, y: top - 58, size: 24, fill: '#fff', opacity: 0.85 })}
${rows.map((row, at) => letters(row, { x: 48, y: top + at * 58, size: 44, fill: '#fff', bold: true })).join('')}
${isLink ? button : ''}
${emblem(name, 530, 68, 150, palette)}`,
  )
}

/** Without text, because its title is next to it. */
export function article(name: string) {
  const palette = paletteFor(name)
  const { light, main, other } = palette
  return svg(
    480,
    360,
    `${box(0, 0, 480, 360, light)}${circle(372, 96, 46, other)}
<path d="M0 250Q110 150 230 236T480 196V360H0Z" fill="${main}" opacity=".35"/><path d="M0 300Q130 214 270 286T480 262V360H0Z" fill="${main}" opacity=".6"/>
${emblem(name, 176, 104, 128, palette)}`,
  )
}

/** Without text, because the host's name is below it. `name` is the host's. */
export function live(name: string) {
  const palette = paletteFor(name)
  return svg(
    480,
    480,
    `${ground(480, 480, palette)}${shapes(name, 480, 480)}
<g transform="translate(90 132) scale(2.9)">${bust(name)}</g>`,
  )
}

/** A teacher in front of the class. */
export function classroom(name: string) {
  const palette = paletteFor(name)
  // The part after the last hyphen, or the whole name if it has none. The face below still depends
  // on the whole name.
  const who = name.split('-').at(-1)
  // The desks come last, so they stand in front of the teacher and the board.
  return svg(
    900,
    520,
    `${box(0, 0, 900, 520, palette.light)}${box(0, 430, 900, 90, palette.main, 0, 'opacity=".35"')}
${box(300, 60, 520, 280, '#2f5d50', 12, 'stroke="#b98b5e" stroke-width="14"')}
${letters(`${who}老师`, { x: 340, y: 130, size: 36, fill: '#f4f1e4' })}${letters('今天我们先看一个例子', { x: 340, y: 190, size: 30, fill: '#f4f1e4', opacity: 0.85 })}
${[230, 264, 298].map((y, at) => circle(350, y, 6, '#ffd27a') + box(372, y - 4, 250 - at * 50, 8, '#f4f1e4', 4, 'opacity=".45"')).join('')}
<g transform="translate(40 190) scale(2.2)">${bust(name)}</g>
${[0, 1, 2].map((at) => box(360 + at * 170, 420, 130, 20, '#c99a6b', 6) + box(376 + at * 170, 440, 10, 70, '#a87c50') + box(464 + at * 170, 440, 10, 70, '#a87c50')).join('')}`,
  )
}

export function book(name: string) {
  // Parts after a second hyphen are dropped, unlike in captionOf. Without an author, the line
  // below the title keeps only its last word.
  const [title, author] = name.split('-')
  const palette = paletteFor(title)
  const rows = lines(title, 5)
  return svg(
    360,
    480,
    `${box(0, 0, 360, 480, palette.light)}${circle(250, 330, 150, palette.main, 0.85)}${circle(120, 420, 90, palette.other, 0.9)}${box(0, 0, 18, 480, '#000', 0, 'opacity=".08"')}
${rows.map((row, at) => letters(row, { x: 46, y: 96 + at * 60, size: 48, fill: palette.deep, bold: true, serif: true })).join('')}
${letters(`${author ?? ''} 著`, { x: 46, y: 104 + rows.length * 60, size: 22, fill: palette.deep, opacity: 0.75 })}
${glyph(emblemFor(title), 200, 280, 100, '#fff', 'opacity=".92"')}`,
  )
}

export function sheet(name: string) {
  const [group, title] = captionOf(name)
  // Sheets of one group share their colours, while the icon depends on the whole name.
  const palette = paletteFor(group)
  // The paper starts at y 36 and is 330 high, so it runs past the lower edge at 360 and seems to
  // go on. Two title rows, at 98 and 132, fit above the grey bars, which begin at 172.
  return svg(
    480,
    360,
    `${box(0, 0, 480, 360, palette.light)}${box(112, 44, 256, 330, '#000', 10, 'opacity=".06"')}${box(104, 36, 256, 330, '#fff', 10)}${box(104, 36, 256, 12, palette.main, 6)}
${lines(title, 8)
  .map((row, at) => letters(row, { x: 128, y: 98 + at * 34, size: 26, fill: '#1f2329', bold: true }))
  .join('')}
${[0, 1, 2, 3, 4].map((at) => box(128, 172 + at * 30, [208, 176, 200, 148, 190][at], 10, '#e6e9ee', 5)).join('')}
${circle(372, 286, 50, palette.main)}${glyph(emblemFor(name), 344, 258, 56, '#fff')}`,
  )
}

export function poster(name: string) {
  const palette = paletteFor(name)
  // The name stays in one row, so it has to be short: seven characters as wide as the size of 82
  // take 574 of the 600.
  return svg(
    600,
    800,
    `${ground(600, 800, palette)}${shapes(name, 600, 800)}
${letters(name, { x: 300, y: 168, size: 82, fill: '#fff', bold: true, anchor: 'middle' })}
${letters('今天的学习礼物，请收下', { x: 300, y: 232, size: 30, fill: '#fff', anchor: 'middle', opacity: 0.9 })}
${emblem(name, 190, 310, 220, palette)}
${box(140, 650, 320, 84, palette.other, 42)}${letters('马上去看看', { x: 300, y: 704, size: 34, fill: '#fff', bold: true, anchor: 'middle' })}`,
  )
}

export function sticker(name: string) {
  const { main, deep, other } = paletteFor(name)
  const rows = lines(name, 3)
  // The white circle is 6 larger in radius than the coloured one, which leaves a white rim.
  return svg(
    160,
    160,
    `${gradient('s', main, deep)}${circle(80, 80, 74, '#fff')}${circle(80, 80, 68, 'url(#s)')}
${glyph('gift-2', 58, 22, 44, '#fff')}${rows.map((row, at) => letters(row, { x: 80, y: 92 + at * 28, size: 25, fill: '#fff', bold: true, anchor: 'middle' })).join('')}${circle(132, 30, 12, other)}`,
  )
}

/** A small picture for a group or column. */
export function tile(name: string) {
  const { main, light } = paletteFor(name)
  return svg(160, 160, `${box(0, 0, 160, 160, light, 40)}${glyph(emblemFor(name), 40, 40, 80, main)}`)
}

/**
 * Each entry is an icon, a main and a deep colour, and callers take them by position. A code that
 * isn't listed gets the graduation cap in blue.
 */
const brandOf = (name: string) =>
  ({
    zhixing: ['landscape', '#2f8fd8', '#1c5fae'],
    chenghu: ['contrast-drop-2', '#1fa596', '#0d6b63'],
    luxi: ['leaf', '#55ab62', '#2c6d3a'],
    tln: ['compass-3', '#7f6bdc', '#5440a8'],
    obr: ['sun', '#f0a23c', '#cf6a1c'],
    corvin: ['quill-pen', '#4a5670', '#28324a'],
    lmtedu: ['lightbulb', '#2fa6c4', '#146f8f'],
    pelrjy: ['book-open', '#e2657c', '#b53a58'],
  })[name] ?? ['graduation-cap', '#4a9bff', '#1f6fe0']

export function logo(name: string) {
  // Here the whole name is the code, while sign expects the code before the first hyphen.
  const [sign, main, deep] = brandOf(name)
  return svg(
    200,
    200,
    `${gradient('l', main, deep)}${box(0, 0, 200, 200, 'url(#l)', 48)}${glyph(sign, 42, 42, 116, '#fff')}`,
  )
}

/** The school's logo and name side by side, for the end of a page. */
export function sign(name: string) {
  const [code, school] = captionOf(name)
  const [mark, main, deep] = brandOf(code)
  return svg(
    750,
    150,
    `${gradient('s', main, deep)}${box(120, 35, 80, 80, 'url(#s)', 20)}${glyph(mark, 137, 52, 46, '#fff')}
${letters(school, { x: 226, y: 91, size: 44, fill: deep, bold: true })}`,
  )
}

/** Hills, water and a low sun. The daily quote is written in the sky. */
export function scenery(name: string) {
  // The first two colours are the sky's gradient, the third is for both farther ridges, and the
  // last is for the nearest.
  const sky = [
    ['#3f5885', '#f2b08e', '#7d8fb3', '#4f6488'],
    ['#2f6f8c', '#cfe6ea', '#5b95a8', '#2f6478'],
    ['#5a4a86', '#e3c3dc', '#7f6fa3', '#4d4675'],
    ['#44754c', '#e3ecc4', '#7da075', '#48704f'],
  ][hash(name, 4)]
  // The sun's centre lies between x 200 and 549, so with its radius of 84 it stays inside the
  // width. The ridges are drawn after it, from far to near, and can hide its lower part.
  return svg(
    750,
    1000,
    `${gradient('k', sky[0], sky[1], 'x1="0" y1=".15" x2="0" y2=".65"')}${box(0, 0, 750, 1000, 'url(#k)')}${circle(200 + hash(name, 350), 470, 84, '#fff', 0.75)}
<path d="M0 620Q190 440 380 600T750 540V1000H0Z" fill="${sky[2]}" opacity=".45"/><path d="M0 740Q210 580 420 720T750 680V1000H0Z" fill="${sky[2]}"/><path d="M0 860Q260 740 500 840T750 820V1000H0Z" fill="${sky[3]}"/>`,
  )
}

/**
 * A slide shows three in a row, so fewer than three entries would repeat one on the same page.
 */
const points = [
  '先判断，再处理；先救命，再治病',
  '记录时间、剂量和病人的反应',
  '每一步操作之前，核对姓名与床号',
  '异常数值出现两次以上，及时报告',
  '告诉病人接下来会发生什么',
  '把今天的疑问写在页边，下节课讲',
]

/** A page of a handout. The page number is at the end of the name. */
export function slide(name: string) {
  // The title has to match lazily, or it would swallow the digits too. "abc-12" gives "abc" and
  // "12", and so does "abc12". Without digits the page is empty and is shown as 1.
  const [, title, page] = /^(.*?)-?(\d*)$/.exec(name)!
  const palette = paletteFor(title)
  // Uses the whole name, so pages of one handout keep their colours but can start at different
  // points. The list wraps around: a start at 5 shows entries 5, 0 and 1.
  const first = hash(name, points.length)
  return svg(
    1000,
    1400,
    `${box(0, 0, 1000, 1400, '#fff')}${box(0, 0, 1000, 20, palette.main)}
${letters(title, { x: 90, y: 170, size: 60, fill: '#1f2329', bold: true })}${letters(`第 ${page || 1} 节 · 课堂讲义`, { x: 90, y: 236, size: 32, fill: '#8f959e' })}
${[0, 1, 2]
  .map((at) => {
    const y = 350 + at * 130
    return `${circle(120, y - 12, 30, palette.light)}${letters(String(at + 1), { x: 120, y, size: 34, fill: palette.main, bold: true, anchor: 'middle' })}${letters(points[(first + at) % points.length], { x: 176, y, size: 36, fill: '#1f2329' })}`
  })
  .join('')}
${box(90, 760, 820, 420, palette.light, 28)}${glyph(emblemFor(title), 150, 850, 220, palette.main)}
<path d="M440 1090V840M440 1090h400M460 1050l90-70 80 30 90-110 90 20" fill="none" stroke="${palette.main}" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>
${letters(`${page || 1}`, { x: 500, y: 1330, size: 30, fill: '#8f959e', anchor: 'middle' })}`,
  )
}

export function certificate(name: string) {
  return svg(
    900,
    640,
    `${box(0, 0, 900, 640, '#fffaf0')}${box(28, 28, 844, 584, 'none', 12, 'stroke="#d9a441" stroke-width="6"')}
${letters(name || '结业证书', { x: 450, y: 190, size: 60, fill: '#8a5a0a', bold: true, anchor: 'middle', serif: true })}
${[0, 1, 2].map((at) => box(220, 270 + at * 52, 460 - at * 90, 12, '#eedfbd', 6)).join('')}${glyph('award', 640, 410, 150, '#d9a441')}`,
  )
}

/** For addresses that have no painter of their own. */
export function plain(name: string) {
  const palette = paletteFor(name)
  // The shapes take the main colour instead of their default white, because the ground is light.
  // The name is only in the title element, escaped because a "<" or "&" in it would break the
  // markup.
  return svg(
    480,
    360,
    `${box(0, 0, 480, 360, palette.light)}${shapes(name, 480, 360, palette.main)}${glyph(emblemFor(name), 190, 130, 100, palette.main)}<title>${escape(name)}</title>`,
  )
}
