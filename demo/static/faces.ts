/*
 * Turns a name into an SVG portrait that stays the same for the same text, since each choice comes
 * from `hash` and not from chance. `faceOf` splits the text into optional prefixes and a bare
 * name, `bust` picks hair, skin and clothes from that and stacks the shapes, and `portrait` puts
 * the result on a coloured square. No state is kept between calls.
 */
import { hash } from '../lib/hash'
import { box, circle, paletteFor, svg } from './paint'

const skins = ['#f7d3b5', '#f3c7a3', '#fbdcc4', '#eab98f']
const hairs = ['#2d2a32', '#4a3430', '#3b2f4a', '#6b4a35']

/** Reads a name such as "woman-teacher-苏听澜". If there is only a name, it determines the rest. */
function faceOf(words: string) {
  // Both prefixes are optional. "teacher-李" gives no sex, the role teacher and the name 李, and the
  // sex then comes from the hash of "李?".
  const [, sex, role, name] = /^(?:(woman|man)-)?(?:(teacher|learner)-)?(.*)$/.exec(words)!
  return {
    name,
    isMan: (sex ?? ['man', 'woman'][hash(`${name}?`, 2)]) === 'man',
    isTeacher: role === 'teacher',
  }
}

/** Parts of the hair behind and in front of the face, which is a circle with radius 30 around 60,54. */
const longHair = [
  (hair: string) => [
    `<path d="M27 56C24 22 46 14 60 14s36 8 33 42c-1 18 2 28 5 36H22c3-8 6-18 5-36Z" fill="${hair}"/>`,
    `<path d="M30 52c2-18 14-26 26-27 4 10 18 16 34 17-1-14-13-24-30-24S28 32 30 52Z" fill="${hair}"/>`,
  ],
  (hair: string) => [
    `<path d="M26 60C22 24 44 16 60 16s38 8 34 44c0 10-5 16-10 18H36c-5-2-10-8-10-18Z" fill="${hair}"/>`,
    `<path d="M29 50c0-20 12-30 31-30s31 10 31 30c-8-4-13-9-15-14-10 8-30 12-47 14Z" fill="${hair}"/>`,
  ],
  (hair: string) => [
    `${circle(60, 14, 12, hair)}<path d="M29 56c-3-28 14-38 31-38s34 10 31 38Z" fill="${hair}"/>`,
    `<path d="M29 50c1-19 13-30 31-30s30 11 31 30c-6-11-19-16-31-16s-25 5-31 16Z" fill="${hair}"/>`,
  ],
  (hair: string) => [
    `<path d="M29 58c-4-30 14-42 31-42s35 12 31 42l8 34c-12 4-14-8-12-20H33c2 12 0 24-12 20Z" fill="${hair}"/>`,
    `<path d="M29 48c3-21 16-28 31-28s28 7 31 28c-16 0-23-4-31-12-8 8-15 12-31 12Z" fill="${hair}"/>`,
  ],
]
/**
 * These styles have nothing behind the face, but keep the empty first part because `bust` takes
 * both lists apart as a pair.
 */
const shortHair = [
  (hair: string) => [
    '',
    `<path d="M29 52c-4-26 14-36 32-36 20 0 33 13 30 36-3-6-5-10-6-15-16 2-34 0-44-8-4 6-9 14-12 23Z" fill="${hair}"/>`,
  ],
  (hair: string) => [
    '',
    `<path d="M29 50C26 26 42 17 58 18c6-6 16-2 16 1 12 4 19 14 17 31-2-8-6-13-10-16-14 4-38 4-46-2-3 5-5 11-6 18Z" fill="${hair}"/>`,
  ],
  (hair: string) => [
    '',
    `<path d="M29 50c-2-24 14-32 31-32s33 8 31 32c-4-12-8-17-14-19-10-2-24-2-34 0-6 2-10 7-14 19Z" fill="${hair}"/>`,
  ],
]

/** Head and shoulders, 120 by 120, without a background. */
export function bust(words: string) {
  // The hashes below use the bare name, so "woman-李" and "woman-teacher-李" share hair, skin and
  // glasses and differ only in clothes and collar.
  const { name, isMan, isTeacher } = faceOf(words)
  const styles = isMan ? shortHair : longHair
  // Each choice adds its own ending to the name, so that hair style, hair colour and skin don't
  // all follow from one hash.
  const [behind, before] = styles[hash(`${name}!`, styles.length)](hairs[hash(name + 'h', hairs.length)])
  const skin = skins[hash(name + 's', skins.length)]
  const { main, other, deep } = paletteFor(name + 'c')
  const clothes = isTeacher ? '#ffffff' : other
  const collar = isTeacher
    ? `<path d="M46 92l14 16 14-16 6 4-12 24H52L40 96Z" fill="${main}"/><path d="M46 91l14 17-10 8-12-20Zm28 0-14 17 10 8 12-20Z" fill="#e9eef5"/>`
    : `<path d="M46 92c4 9 24 9 28 0" fill="none" stroke="${deep}" stroke-width="3" opacity=".25"/>`
  // One of three hash values gives glasses. Their circles have the same centres as the eyes below,
  // so both must move together.
  const glasses =
    hash(name + 'g', 3) === 0
      ? `<g fill="none" stroke="#454552" stroke-width="2"><circle cx="48.5" cy="57" r="7.5"/><circle cx="71.5" cy="57" r="7.5"/><path d="M56 56q4-2 8 0"/></g>`
      : ''
  // SVG paints later shapes over earlier ones, so the order runs from the back hair to the fringe
  // and glasses.
  return `${behind}
<path d="M14 124c2-24 18-32 34-34h24c16 2 32 10 34 34Z" fill="${clothes}"/>
${box(50, 78, 20, 20, skin, 9)}<path d="M50 84c4 6 16 6 20 0v-4H50Z" fill="#000" opacity=".08"/>
${collar}
${circle(30.5, 58, 5, skin)}${circle(89.5, 58, 5, skin)}
<path d="M31 50c0-20 12-28 29-28s29 8 29 28c0 22-12 36-29 36S31 72 31 50Z" fill="${skin}"/>
${circle(48.5, 57, 2.8, '#2b2b33')}${circle(71.5, 57, 2.8, '#2b2b33')}
${circle(42, 66, 4.5, '#f08a7a', 0.35)}${circle(78, 66, 4.5, '#f08a7a', 0.35)}
<path d="M53 70q7 ${isMan ? 5 : 7} 14 0" fill="none" stroke="#b8574a" stroke-width="2.6" stroke-linecap="round"/>
${before}${glasses}`
}

export function portrait(name: string) {
  const { main, light } = paletteFor(name)
  return svg(
    240,
    240,
    `<g transform="scale(2)">${box(0, 0, 120, 120, light)}${circle(60, 130, 74, main, 0.22)}${bust(name)}</g>`,
  )
}
