/** Pictures for the campaign page: its poster, its blocks' titles and its buttons. */
import { box, circle, glyph, gradient, letters, svg } from './paint'

const DEEP = '#a82f06'
const EMBER = '#d1490f'
const PALE = '#fff1e8'
/**
 * Spread into the options of letters(). `as const` keeps 'middle' a literal type instead of
 * widening it to string.
 */
const MIDDLE = { bold: true, anchor: 'middle' } as const

/**
 * The keys are the second half of picture names such as "select-JobList", so renaming one breaks
 * the lookup in campaignPicture().
 */
const entries: Record<string, [sign: string, name: string]> = {
  ActivityBanner: ['fire', '本期活动'],
  JobList: ['briefcase-4', '热招职位'],
  JobLiveList: ['live', '名企直播'],
  EbookList: ['headphone', '通勤听书'],
  IntegralList: ['gift-2', '学币好礼'],
}

/** The background of a block's title. */
const ribbon = () =>
  svg(
    320,
    72,
    `${gradient('r', EMBER, DEEP)}<path d="M16 0H320L292 36 320 72H16A16 16 0 0 1 0 56V16A16 16 0 0 1 16 0Z" fill="url(#r)"/>`,
  )

/**
 * Each row is x, y and an angle in degrees. header() uses x and y both as the strip's corner and
 * as the point it turns around.
 */
const streamers = [
  [70, 60, 20],
  [170, 320, -30],
  [620, 70, 40],
  [690, 300, -15],
  [590, 360, 65],
  [110, 210, 80],
]

/**
 * The gradient's id "h" must match `url(#h)` in the box that it fills. The circles and streamers
 * come after that box, which would otherwise hide them.
 */
const header = () =>
  svg(
    750,
    420,
    `${gradient('h', EMBER, DEEP, 'x1="0" y1="0" x2="0" y2="1"')}${box(0, 0, 750, 420, 'url(#h)')}
${circle(375, 130, 300, '#fff', 0.06)}${circle(375, 130, 210, '#fff', 0.07)}
${streamers.map(([x, y, turn]) => box(x, y, 34, 9, '#ffd27a', 4, `transform="rotate(${turn} ${x} ${y})" opacity=".8"`)).join('')}
${circle(60, 330, 9, '#fff', 0.5)}${circle(700, 180, 7, '#fff', 0.6)}${circle(520, 40, 6, '#ffd27a')}${circle(230, 50, 8, '#fff', 0.4)}`,
  )

const plate = () =>
  svg(
    640,
    210,
    `${box(3, 3, 634, 204, '#fff', 36, 'fill-opacity=".12" stroke="#fff" stroke-opacity=".5" stroke-width="3"')}${letters('好课 · 好书 · 好工作，一次集齐', { x: 320, y: 176, size: 30, fill: '#fff', ...MIDDLE })}`,
  )

const title = () => svg(560, 120, letters('学习狂欢节', { x: 280, y: 94, size: 96, fill: '#fff', ...MIDDLE }))

/** A large button on the poster. */
const choice = ([sign, name]: [string, string]) =>
  svg(
    160,
    180,
    `${box(0, 0, 160, 180, '#fff', 28)}${circle(80, 70, 46, PALE)}${glyph(sign, 50, 40, 60, EMBER)}${letters(name, { x: 80, y: 156, size: 33, fill: '#1f2329', ...MIDDLE })}`,
  )

/** A small icon in the column next to the blocks. */
const mark = (sign: string, ground = '#fff', ink = EMBER) =>
  svg(
    96,
    96,
    `${circle(48, 48, 40, '#000', 0.08)}${circle(48, 46, 40, ground)}${glyph(sign, 26, 24, 44, ink)}`,
  )

/**
 * Functions rather than finished strings, so a picture is drawn only when it is asked for.
 */
const pictures: Record<string, () => string> = {
  header,
  subTitle: plate,
  headerTitle: title,
  itemTitle: ribbon,
  // Swaps the colours of the other marks: a white sign on an orange disc.
  share: () => mark('share-forward', EMBER, '#fff'),
}

export function campaignPicture(name: string): string | undefined {
  // Without a match the empty array leaves `kind` and `block` undefined, so a name such as
  // "header" finds no entry and goes on to `pictures`.
  const [, kind, block] = /^(select|anchor)-(\w+)$/.exec(name) ?? []
  const entry = entries[block]
  // "select-JobList" gives the large button with its label, "anchor-JobList" only the small icon
  // with the same sign.
  if (entry) return kind === 'select' ? choice(entry) : mark(entry[0])
  return pictures[name]?.()
}
