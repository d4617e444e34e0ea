/** The chats' emoji, drawn from eyes, mouths, hands and objects. */
import { box, circle, glyph, svg } from './paint'

const INK = '#5b3a1c'
/**
 * An open stroke without a fill, for lids, lips and creases. shape() is its filled counterpart.
 */
const line = (path: string, colour = INK, width = 2.6) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const shape = (path: string, colour: string) => `<path d="${path}" fill="${colour}"/>`
/**
 * Draws the same thing at x = 16 and x = 32, 8 to either side of the middle of the 48 wide grid.
 */
const both = (draw: (x: number) => string) => draw(16) + draw(32)

/**
 * The first word of a face picks its eyes here. Pairs that are alike go through both(). Where the
 * sides differ or mirror each other, as in `wink` or the brows of `angry`, they are written out.
 */
const eyes: Record<string, string> = {
  dots: both((x) => circle(x, 21, 2.6, INK)),
  up: both((x) => line(`M${x - 4} 22q4-6 8 0`)),
  down: both((x) => line(`M${x - 4} 20q4 5 8 0`)),
  shut: both((x) => line(`M${x - 4} 21h8`)),
  wide: both((x) => circle(x, 20, 5.4, '#fff') + circle(x, 20, 2.4, INK)),
  aside: both((x) => circle(x, 20, 5, '#fff') + circle(x + 2.4, 20, 2.4, INK)),
  above: both((x) => circle(x, 20, 5, '#fff') + circle(x, 17.4, 2.4, INK)),
  wink: circle(16, 21, 2.6, INK) + line('M28 21q4-4 8 0'),
  tight: line('M12 17l7 4-7 4') + line('M36 17l-7 4 7 4'),
  crossed: both((x) => line(`M${x - 3} 18l6 6m0-6-6 6`)),
  spiral: both((x) => line(`M${x} 21a2 2 0 1 1 2 2 4 4 0 1 1 2-5`, INK, 1.8)),
  angry: both((x) => circle(x, 23, 2.6, INK)) + line('M11 15l8 4') + line('M37 15l-8 4'),
  sad: both((x) => circle(x, 23, 2.6, INK)) + line('M11 19l7-4') + line('M37 19l-7-4'),
  raised: both((x) => circle(x, 22, 2.6, INK)) + line('M11 15q5-4 9 0') + line('M28 18h8'),
  hearts: both((x) => shape(`M${x} 26l-5-5a3 3 0 0 1 5-4 3 3 0 0 1 5 4Z`, '#f0506e')),
  stars: both((x) => shape(`M${x} 15l2 4 4 .5-3 3 1 4.5-4-2-4 2 1-4.5-3-3 4-.5Z`, '#fff')),
  glasses: `${box(8, 16, 14, 10, '#2f3340', 4)}${box(26, 16, 14, 10, '#2f3340', 4)}${line('M8 18h32', '#2f3340', 2)}`,
  one: circle(16, 21, 5.4, '#fff') + circle(16, 21, 2.4, INK) + line('M28 21h8'),
}

/**
 * The second word of a face picks its mouth here. face() has no fallback for eyes or mouths, so a
 * new face must use existing keys.
 */
const mouths: Record<string, string> = {
  smile: line('M16 30q8 8 16 0'),
  grin: `${shape('M14 29h20c0 7-5 10-10 10s-10-3-10-10Z', '#8a3b2a')}${shape('M16 29h16v3H16Z', '#fff')}`,
  frown: line('M17 35q7-7 14 0'),
  flat: line('M18 33h12'),
  slant: line('M18 34l12-4'),
  round: `<ellipse cx="24" cy="34" rx="4" ry="5" fill="#8a3b2a"/>`,
  small: circle(24, 33, 2.4, '#8a3b2a'),
  cry: `<ellipse cx="24" cy="34" rx="7" ry="5" fill="#8a3b2a"/>`,
  wave: line('M15 33q3-4 6 0t6 0 6 0'),
  teeth: `${box(15, 29, 18, 8, '#fff', 3)}${line('M15 33h18M21 29v8M27 29v8', INK, 1.2)}`,
  tongue: `${line('M16 30q8 6 16 0')}${shape('M23 32h8v4a4 4 0 0 1-8 0Z', '#f0738a')}`,
  kiss: line('M24 28q5 1 1 4q5 2-1 5'),
  smirk: line('M18 33q9 3 13-4'),
  zip: `${line('M16 33h16')}${line('M18 31v4M22 31v4M26 31v4M30 31v4', INK, 1.4)}`,
  none: '',
}

/**
 * Any words from the third on. Position tells apart names that occur twice: in "stars grin" the
 * stars are eyes, in "up grin stars" they are this extra. The cheeks of `blush` sit further out
 * than the eyes: 16 * 1.5 - 12 = 12 and 32 * 1.5 - 12 = 36.
 */
const extras: Record<string, string> = {
  tears: both((x) => shape(`M${x} 25c4 5 3 9 0 9s-4-4 0-9Z`, '#5db5f2')),
  streams: both((x) => box(x - 2, 24, 4, 18, '#5db5f2', 2)),
  sweat: shape('M38 8c5 7 4 10 0 10s-5-4 0-10Z', '#5db5f2'),
  blush: both((x) => circle(x * 1.5 - 12, 28, 4, '#f58b6c', 0.6)),
  sleep: line('M33 6h7l-7 7h7', '#4679bd', 2.2),
  question: glyph('question-mark', 30, 0, 18, '#4679bd'),
  steam: line('M4 14q-3-4 1-7M44 14q3-4-1-7', '#e06a4a', 2.4),
  hand:
    shape('M15 34h18v9a5 5 0 0 1-5 5h-8a5 5 0 0 1-5-5Z', '#f3b04b') +
    line('M20 34v7M24 34v7M28 34v7', '#c98324', 1.2),
  finger: box(22, 28, 5, 14, '#f3b04b', 2.5) + box(19, 38, 12, 9, '#f3b04b', 4),
  horns:
    shape('M8 12C3 8 4 3 5 1c2 5 6 6 9 7Z', '#8b5bd0') + shape('M40 12c5-4 4-9 3-11-2 5-6 6-9 7Z', '#8b5bd0'),
  bow: shape('M24 7 14 2v10Zm0 0 10-5v10Z', '#f0506e') + circle(24, 7, 2.5, '#c93553'),
  mask: shape('M11 28q13-6 26 0v6q-13 10-26 0Z', '#dff0fb') + line('M11 29 5 26M37 29l6-3', '#dff0fb', 2),
  band: shape('M4 15q20-9 40 0v5q-20-9-40 0Z', '#e5573f'),
  green: shape('M20 36q4-3 8 0l3 9q-7 4-14 0Z', '#8fc24a'),
  heart: shape('M40 34l-6-6a3.6 3.6 0 0 1 6-4 3.6 3.6 0 0 1 6 4Z', '#f0506e'),
  stars: shape('M9 2l1.5 4H15l-3.5 2.500L13 13l-4-3-4 3 1.5-4.500L3 6h4.500Z', '#f0506e'),
  brow: line('M10 13h10M28 13h10', INK, 3),
  drip: shape('M27 37q3 5 0 7t-2-7Z', '#5db5f2'),
}

/**
 * These names share the word list with `extras`. "green" is in both, so it colours the face and
 * also adds its drawing.
 */
const skins = {
  warm: '#ffd34e',
  pink: '#ffc2a8',
  blue: '#a9cdf5',
  red: '#ff9a76',
  green: '#cfe28a',
  grey: '#d5d9e3',
}

/** Draws a face from "eyes mouth", then extras and optionally a colour of `skins`. */
function face(words: string): string {
  // "wink smirk horns red" gives the eyes `wink`, the mouth `smirk`, and "horns" and "red" as the
  // rest.
  const [eye, mouth, ...more] = words.split(' ')
  // The colour may stand anywhere among the remaining words. If there are two, the first counts.
  const colour = more.find((word) => word in skins) as keyof typeof skins | undefined
  // Colour words such as "red" have no drawing in `extras` and add nothing here.
  const others = more.map((word) => extras[word] ?? '').join('')
  // Extras come last so that they lie on top: the mask has to cover the mouth.
  return `${circle(24, 25, 21, skins[colour ?? 'warm'])}${eyes[eye]}${mouths[mouth]}${others}`
}

/**
 * For the palm and stretched fingers. Folded ones get SHADE, which sets them off from the palm.
 */
const SKIN = '#f9c05a'
const SHADE = '#e5a032'

/** Draws a hand. Each digit is a finger, beginning with the thumb, and 1 means stretched: "01100" is a V. */
function hand(fingers: string): string {
  // "01100" gives a folded thumb, then two stretched and two folded fingers.
  const [thumb, ...others] = Array.from(fingers, (finger) => finger === '1')
  const drawn = others.map((isUp, at) => {
    // Fingers are 5 wide and 5.6 apart, so the four start at 14, 19.6, 25.2 and 30.8 and end just
    // within the palm, which reaches 36.
    const x = 14 + at * 5.6
    // Both kinds end at y = 29, behind the palm that starts at 24. Only the top differs: 5 if
    // stretched, 19 if folded.
    return isUp ? box(x, 5, 5, 24, SKIN, 2.5) : box(x, 19, 5, 10, SHADE, 2.5)
  })
  // A stretched thumb sticks out to the left, turned around its own centre at (10, 27). A folded
  // one lies across the palm.
  const side = thumb
    ? box(3, 24, 14, 6, SKIN, 3, 'transform="rotate(28 10 27)"')
    : box(14, 30, 14, 5, SHADE, 2.5)
  // The palm follows the fingers to hide their lower ends, and the thumb follows the palm to stay
  // visible on it.
  return `${drawn.join('')}${box(14, 24, 22, 19, SKIN, 7)}${side}`
}

/**
 * Fills the 48 wide grid up to a margin of 3, about as large as a face.
 */
const thing = (name: string, colour: string) => glyph(name, 3, 3, 42, colour)
/**
 * Takes a place and size, unlike thing(), because one emoji combines two hearts of different
 * sizes.
 */
const heart = (x: number, y: number, size: number) => glyph('heart', x, y, size, '#f0506e')

/** Emoji in the order of their file names. */
// prettier-ignore
const emoji: (string | (() => string))[] = [
  'dots smile blush', 'sad frown', 'up smile blush bow', 'wide small', 'glasses smile', 'down cry tears',
  'down smile pink blush', 'dots zip', 'shut small sleep', 'tight cry streams', 'raised round sweat',
  'angry frown red', 'wink tongue', 'up grin', 'wide round', 'sad wave tears', 'glasses smirk',
  'dots flat sweat', 'spiral teeth red', 'tight none green', 'tight grin tears', 'stars grin', 'aside small',
  'shut smirk brow',

  'above wave drip', 'shut wave', 'wide cry blue', 'aside flat sweat', 'up grin blush', 'aside smirk',
  'angry teeth band', 'angry cry red steam', 'raised flat question', 'dots none finger', 'spiral wave',
  'spiral tongue', 'down frown blue', () => thing('ghost-smile', '#8b6cef'), 'crossed wave band',
  () => hand('11111'), 'shut teeth sweat', 'aside small finger',
  () => hand('11111') + line('M40 8l4-4M42 15h5M36 4V0', '#f2994a'), 'crossed frown', 'wink grin horns',
  'raised round question', 'wide flat question', 'down flat sweat',

  'wide smile', 'sad frown blue', 'down wave tears', 'wink smirk horns red', 'shut kiss heart',
  'wide teeth blue', 'above frown tears', () => thing('knife', '#7d8aa0'), () => thing('apple', '#e5573f'),
  () => thing('goblet', '#b3354f'), () => thing('basketball', '#ec7a2e'),
  () => thing('ping-pong', '#e5573f'), () => thing('cup', '#8a5a3a'), () => thing('restaurant', '#eaa52a'),
  () => thing('bear-smile', '#a8703e'), () => thing('flower', '#e5699a'), () => thing('plant', '#a08a5a'),
  () => shape('M4 22q10-12 16-8l4 2 4-2q6-4 16 8-8 14-20 14T4 22Z', '#e23d5b') + line('M6 22q18 5 36 0', '#9c1f38'),
  () => heart(3, 3, 42), () => heart(3, 3, 42) + line('M25 10l-5 9 8 5-5 12', '#fff', 3),
  () => thing('cake-2', '#e5699a'), () => thing('flashlight', '#f2b632'), () => thing('fire', '#f2684a'),
  () => thing('sword', '#7d8aa0'),

  () => thing('football', '#3a4152'), () => thing('bug', '#e5573f'), () => thing('seedling', '#55ab62'),
  () => thing('moon', '#f2b632'), () => thing('sun', '#f6a04d'), () => thing('gift', '#e5573f'),
  'up smile hand blush', () => thing('thumb-up', SHADE), () => thing('thumb-down', SHADE),
  () => thing('shake-hands', SHADE), () => hand('01100'), () => thing('hand-heart', SHADE),
  () => hand('01000'), () => hand('00000'), () => hand('00001'), () => hand('11000'),
  () => hand('01000') + line('M16 3v-3M24 4l3-3', '#f2994a'),
  () => hand('00111') + line('M16 30a6 6 0 1 1-8-6', SKIN, 5), () => thing('hearts', '#e5699a'),
  () => heart(2, 12, 30) + heart(26, 2, 20), 'up grin stars', 'wide wave blue', 'angry small steam',
  () => thing('music-2', '#8b6cef'),

  'above small', 'aside smile', 'dots smile hand', 'glasses grin', 'dots smile', 'shut flat mask',
  'down cry streams', 'up tongue', 'spiral small', 'wide flat', 'wide cry grey', 'sad wave', 'raised smirk',
  'shut smile', 'aside slant', 'angry flat grey', 'dots grin horns', () => thing('gift-2', '#8b6cef'),
  'shut smile hand', () => thing('boxing', '#e5573f'), () => thing('coins', '#eaa52a'),
  () => thing('cake-3', '#ec7a52'), () => thing('sparkling-2', '#f2b632'), () => thing('gift', '#1fa596'),
]

/** As high as a line of text. Pages that show them larger set the size themselves. */
export function emojiPicture(file: number): string {
  // File names count from 100: 100 is 'dots smile blush' and 103 is 'wide small'. An entry
  // inserted in the middle of the list would shift the pictures of all later files, so `file` must
  // keep its place there.
  const drawn = emoji[file - 100]
  // Strings are descriptions for face(), functions draw themselves. Both use the 48 wide grid,
  // which the scale of .5 fits into the 24 wide picture.
  return svg(24, 24, `<g transform="scale(.5)">${typeof drawn === 'string' ? face(drawn) : drawn()}</g>`)
}
