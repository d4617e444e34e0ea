/** The app's own background pictures, each in the size that its page or poster needs. */
import { box, circle, glyph, gradient, letters, paletteFor, svg } from './paint'

/**
 * Gets the size of the picture and returns only its inner markup, which `ground` wraps in an `svg`
 * element. The functions below take colours and texts first and return a `Draw`, so one design can
 * serve several sizes and call another design for a part of its area: `headed` with a part of 0.5
 * passes a height of 600 to `wave` when the picture is 1200 high. The gradient id `w` is fixed, so
 * a picture must not combine two designs that both define it.
 */
type Draw = (width: number, height: number) => string

/**
 * In each of these pairs the first colour starts the gradient at the top left and the second ends
 * it at the bottom right. `invite` and `honoured` also use the second one for icons on white, so
 * swapping a pair changes more than the direction of the gradient.
 */
const ORANGE = ['#ff9466', '#f2583a']
/** Dark enough for small white text. */
const EMBER = ['#d1490f', '#b03a08']
/**
 * Takes the place of `EMBER` in the second picture of a pair, as in "product-start" and
 * "product-end", while the design and size stay the same.
 */
const ASH = ['#6b7483', '#565f6d']
/**
 * Does the same for `ORANGE` in "friend-no". The first colour also fills the disc of
 * "iocn-gray-bg".
 */
const GREY = ['#c3cad4', '#98a2b0']
const BLUE = ['#4a9bff', '#1f6fe0']
const SEA = ['#1c66d2', '#174fa3']
/**
 * The second colour must stay readable on white, because `honoured` draws the award icon with it
 * on the sheet.
 */
const GOLD = ['#f3d9a4', '#cf9f4e']
const INK = ['#3d4150', '#23252f']
/**
 * Too pale for white text or icons, so `picturesque` gets a separate ink colour for its icon.
 */
const LIGHT = ['#eef5ff', '#d7e8ff']

/** A colour gradient with large, soft shapes. */
const wave =
  ([from, to]: string[]): Draw =>
  (width, height) =>
    `${gradient('w', from, to)}${box(0, 0, width, height, 'url(#w)')}
${circle(width * 0.86, height * 0.1, width * 0.26, '#fff', 0.1)}${circle(width * 0.1, height * 0.96, width * 0.18, '#fff', 0.08)}
<path d="M0 ${height * 0.8}Q${width * 0.25} ${height * 0.6} ${width * 0.5} ${height * 0.79}T${width} ${height * 0.7}V${height}H0Z" fill="#fff" opacity=".1"/>`

/** Coloured at the top, white below `part`. */
const headed =
  (colours: string[], part: number): Draw =>
  (width, height) =>
    `${box(0, 0, width, height, '#fff')}${wave(colours)(width, height * part)}`

/** A white sheet on a coloured background. */
const framed =
  (colours: string[], top: number, side: number): Draw =>
  (width, height) =>
    `${wave(colours)(width, height)}${box(side, height * top, width - side * 2, height * (1 - top * 1.6), '#fff', 28)}`

/** Coloured at the top and bottom, white between `head` and `foot`. */
const between =
  (colours: string[], head: number, foot: number): Draw =>
  (width, height) =>
    `${wave(colours)(width, height)}${box(0, height * head, width, height * (foot - head), '#fff')}`

/** White with a thin border. */
const sheet =
  (colour: string): Draw =>
  (width, height) =>
    `${box(0, 0, width, height, '#fff', 24)}${box(9, 9, width - 18, height - 18, 'none', 18, `stroke="${colour}" stroke-width="2"`)}`

/** Light, with a large icon where no text goes. */
const picturesque =
  (colours: string[], sign: string, ink: string): Draw =>
  (width, height) =>
    `${wave(colours)(width, height)}${circle(width / 2, height * 0.2, width * 0.2, '#fff', 0.8)}${glyph(sign, width * 0.38, height * 0.2 - width * 0.12, width * 0.24, ink)}`

/** Like `framed`, with an award icon and a title. */
const honoured =
  (colours: string[], title: string): Draw =>
  (width, height) =>
    `${framed(colours, 0.03, 28)(width, height)}${glyph('award', width / 2 - 70, 100, 140, colours[1])}
${letters(title, { x: width / 2, y: 320, size: 58, fill: '#945F24', bold: true, anchor: 'middle', serif: true })}`

/** A coupon with a tear-off line after a third. With `ground`, only that third is coloured. */
const ticket =
  (colours: string[], ground?: string): Draw =>
  (width, height) =>
    `${gradient('w', colours[0], colours[1])}<clipPath id="t"><path d="M16 0H${width / 3 - 14}a14 14 0 0 0 28 0H${width - 16}a16 16 0 0 1 16 16V${height - 16}a16 16 0 0 1 -16 16H${width / 3 + 14}a14 14 0 0 0 -28 0H16a16 16 0 0 1 -16 -16V16a16 16 0 0 1 16 -16Z"/></clipPath>
<g clip-path="url(#t)">${box(0, 0, width, height, ground ?? 'none')}${box(0, 0, ground ? width / 3 : width, height, 'url(#w)')}</g>
<path d="M${width / 3} 26V${height - 26}" stroke="#fff" stroke-width="2" stroke-dasharray="6 7" opacity=".7"/>`

/** A card with a pale icon on the right. */
const card =
  (colours: string[], sign: string): Draw =>
  (width, height) => {
    // The icon takes 70% of the shorter side, so it fits wide and tall cards. On a card of 702 by
    // 240 it is 168 wide and starts at x 497 and y 36, which leaves about 37 free on the right and
    // 36 above and below.
    const size = Math.min(width, height) * 0.7
    // The opacity goes on the group around the icon, so it applies to the icon as a whole.
    // `banner` adds its text after this markup, so the text lies on top where the two meet.
    return `${gradient('w', colours[0], colours[1])}${box(0, 0, width, height, 'url(#w)', 24)}
${glyph(sign, width - size * 1.22, (height - size) / 2, size, '#fff', 'opacity=".22"')}`
  }

/** Like `card`, with a text. */
const banner =
  (colours: string[], sign: string, text: string): Draw =>
  (width, height) =>
    card(colours, sign)(width, height) +
    letters(text, { x: 40, y: height / 2 + 13, size: 38, fill: '#fff', bold: true })

/** A headline. The page's cards cover the lower part. */
const headline =
  (colours: string[], text: string): Draw =>
  (width, height) =>
    wave(colours)(width, height) + letters(text, { x: 40, y: 104, size: 40, fill: '#fff', bold: true })

/** Light enough for dark text, with a mark in the lower right corner. */
const paper =
  (colour: string, ink: string): Draw =>
  (width, height) =>
    `${box(0, 0, width, height, colour)}${circle(width * 0.94, height * 0.04, width * 0.3, ink, 0.07)}${circle(width * 0.7, 0, width * 0.16, ink, 0.06)}`

/** Instructions in steps, one below the other. */
const steps =
  (title: string, rows: [sign: string, text: string][]): Draw =>
  (width) =>
    `${box(0, 0, width, 110 + rows.length * 120, '#fff', 24)}${letters(title, { x: width / 2, y: 74, size: 34, fill: '#1f2329', bold: true, anchor: 'middle' })}
${rows
  .map(([sign, text], at) => {
    const y = 116 + at * 120
    return `${circle(88, y + 44, 40, '#fff1ea')}${glyph(sign, 64, y + 20, 48, '#f2684a')}${letters(text, { x: 156, y: y + 55, size: 28, fill: '#4e5562' })}`
  })
  .join('')}`

/** An invitation: a headline, and a white card with the benefits. Its corners stay free for the user who invites. */
const invite =
  (colours: string[], title: string, rows: [sign: string, text: string][]): Draw =>
  (width, height) =>
    `${wave(colours)(width, height)}
${letters(title, { x: width / 2, y: 250, size: 72, fill: '#fff', bold: true, anchor: 'middle' })}
${box(60, 310, width - 120, 60 + rows.length * 104, '#fff', 28)}
${rows
  .map(([sign, text], at) => {
    const y = 340 + at * 104
    return `${circle(140, y + 52, 40, colours[1], 0.14)}${glyph(sign, 116, y + 28, 48, colours[1])}${letters(text, { x: 210, y: y + 64, size: 34, fill: '#1f2329' })}`
  })
  .join('')}`

/**
 * The size and the design belong together, because some designs use fixed distances. `steps`
 * ignores the height and draws a box of 110 plus 120 for each row, so three rows need 470, as in
 * `dynameDetail`, and four need 590. A new row there needs a larger size too, or the picture cuts
 * it off. In `invite` the white card starts at 310 and ends at 682 with three rows.
 */
interface Ground {
  /**
   * Passed on both as the size of the `svg` element and as the arguments of `draw`, so the markup
   * and its view box use the same units.
   */
  size: [width: number, height: number]
  /**
   * Runs anew for each call of `ground`. Only the function is made when the module loads, not the
   * picture.
   */
  draw: Draw
}

/**
 * The keys are compared with the name exactly, including upper and lower case, so each one must
 * stay spelled as it is requested. A name without an entry goes on to the pattern below the table,
 * where it gets a general design at 750 by 360 or none at all. An entry also overrides that
 * pattern: "card-2" would match it, but gets its own size and colours from here.
 */
const grounds: Record<string, Ground> = {
  'product-start': { size: [750, 130], draw: wave(EMBER) },
  'product-end': { size: [750, 130], draw: wave(ASH) },
  'active-bg': { size: [750, 180], draw: wave(EMBER) },
  'active-end': { size: [750, 180], draw: wave(ASH) },
  dynameDetail: {
    size: [750, 470],
    draw: steps('怎样免费得到', [
      ['share-forward', '把活动分享给好友'],
      ['hand-heart', '好友为你助力一次'],
      ['gift-2', '人数够了，课程就是你的'],
    ]),
  },
  dynameDetail2: {
    size: [750, 350],
    draw: steps('小提示', [
      ['user-heart', '每位好友只能助力一次'],
      ['time', '活动结束前完成才有效'],
    ]),
  },
  'bg-report': { size: [750, 280], draw: card(SEA, 'bar-chart-box') },
  day_practice: { size: [702, 240], draw: banner(ORANGE, 'quill-pen', '每天十题，慢慢变强') },
  week_practice: { size: [702, 240], draw: banner(BLUE, 'calendar-check', '这一周学得怎么样') },
  month_practice: { size: [702, 240], draw: banner(GOLD, 'calendar-2', '像真正考试那样考一次') },
  'interview-banner': { size: [702, 240], draw: banner(BLUE, 'mic', '开口练过，就不怕了') },
  bg_activity_1: { size: [702, 160], draw: wave(LIGHT) },
  'learn-intro': {
    size: [750, 590],
    draw: steps('哪些任务会出现在这里', [
      ['video', '已经开课、还有练习或作业的课'],
      ['edit-2', '课中练习和课后作业，点“去完成”'],
      ['calendar-check', '按上课的日期排列，最近的在前'],
      ['checkbox-circle', '都交了之后，它会自己消失'],
    ]),
  },
  'member-hint': {
    size: [750, 590],
    draw: steps('会员可以做什么', [
      ['video', '会员小课，全部免费激活'],
      ['calendar-check', '激活后马上进入学习计划'],
      ['time', '随时续费，有效期接着算'],
      ['edit-2', '练习和错题一直留着'],
    ]),
  },
  'member-top': { size: [750, 420], draw: wave(INK) },
  'member-bg': { size: [750, 420], draw: wave(INK) },
  'member-cassette': { size: [690, 300], draw: card(GOLD, 'headphone') },
  'book-bg': {
    size: [750, 1500],
    // Drawn by hand because it needs a darker end than `INK` has and no wave. The circles are
    // sized by the width, so they stay round: at 750 by 1500 the first has its centre at 675,120
    // and a radius of 300, and runs over the right and top edges.
    draw: (width, height) =>
      `${gradient('n', INK[0], '#16181c')}${box(0, 0, width, height, 'url(#n)')}${circle(width * 0.9, height * 0.08, width * 0.4, '#fff', 0.04)}${circle(width * 0.05, height * 0.5, width * 0.3, '#fff', 0.03)}`,
  },
  'listen-member-bg': { size: [750, 420], draw: wave(INK) },
  background: { size: [750, 360], draw: wave(EMBER) },
  'wallet-bg': { size: [690, 300], draw: wave(EMBER) },
  'card-2': { size: [702, 400], draw: wave(SEA) },
  'order-detail': { size: [750, 200], draw: wave(SEA) },
  'coupon-blg': { size: [702, 200], draw: ticket(EMBER, '#fff3ea') },
  'couponUse-blg': { size: [702, 200], draw: ticket(ASH, '#e9ebef') },
  'preferential-securities': { size: [600, 220], draw: ticket(EMBER) },
  'friend-yes': { size: [690, 180], draw: ticket(ORANGE) },
  'friend-no': { size: [690, 180], draw: ticket(GREY) },
  'securities-packet': { size: [500, 620], draw: card(ORANGE, 'gift-2') },
  'distribution-bg': { size: [750, 420], draw: wave(INK) },
  'label-bg': { size: [750, 240], draw: wave(INK) },
  'integral-bga': { size: [750, 240], draw: headline(EMBER, '一起学，好礼带回家') },
  'disb-label': { size: [690, 90], draw: wave(['#5a5e71', '#444859']) },
  'disb-wallet': { size: [690, 300], draw: wave(EMBER) },
  rectangle: { size: [480, 64], draw: paper('#fff1e8', '#f2583a') },
  'achievement-blog': { size: [690, 220], draw: card(GOLD, 'award') },
  'certificate-bg': { size: [750, 1334], draw: honoured(GOLD, '打卡证书') },
  month_bg_locked: { size: [340, 264], draw: paper('#eef0f3', '#676e79') },
  month_bg_unlocked: { size: [340, 264], draw: paper('#e6f0ff', '#1f6fe0') },
  week_bg_locked: { size: [340, 264], draw: paper('#eef0f3', '#676e79') },
  week_bg_unlocked: { size: [340, 264], draw: paper('#fff0e6', '#f2583a') },
  'iocn-orange-bg': {
    size: [40, 40],
    // Ignores the size it gets, as the numbers are made for 40 by 40. The disc leaves a margin of
    // 2, and the icon of 24 starts at 8, so that its middle is at 20 too.
    draw: () => circle(20, 20, 18, ORANGE[1]) + glyph('check', 8, 8, 24, '#fff'),
  },
  'iocn-gray-bg': { size: [40, 40], draw: () => circle(20, 20, 18, GREY[0]) },

  // Posters. They stay plain where the app draws text and pictures.
  'disbu-share': {
    size: [750, 1000],
    draw: invite(ORANGE, '邀好友 一起学', [
      ['video', '名师带着学，随时能回看'],
      ['gift-2', '好友报名，你得奖励'],
      ['group', '一起打卡，更容易坚持'],
    ]),
  },
  'disbusi-share': {
    size: [750, 1000],
    draw: invite(BLUE, '好课 值得分享', [
      ['book-open', '从入门到考证的全程课'],
      ['customer-service-2', '老师在线答疑'],
      ['medal', '学完有证书，就业有推荐'],
    ]),
  },
  'integral-share': {
    size: [750, 1000],
    draw: invite(['#e9b44c', '#b9761a'], '邀好友 兑好礼', [
      ['user-add', '好友来上课，你得学币'],
      ['coin', '学币可以兑换好礼'],
      ['gift-2', '教材、文具、课程任选'],
    ]),
  },
  'helpCentre-share': {
    size: [750, 1000],
    draw: invite(BLUE, '学习遇到问题？', [
      ['question', '常见问题，一看就会'],
      ['search', '搜一搜，马上有答案'],
      ['customer-service-2', '还不清楚，老师来帮你'],
    ]),
  },
  sharePop: {
    size: [750, 1000],
    draw: invite(ORANGE, '学习狂欢节', [
      ['price-tag-3', '全场好课，一年最低价'],
      ['coupon-3', '先领券，再选课'],
      ['group', '和好友拼团更优惠'],
    ]),
  },
  punchShore: { size: [750, 1000], draw: picturesque(LIGHT, 'calendar-check', '#6f54dd') },
  'card-poster': { size: [750, 1200], draw: headed(BLUE, 0.5) },
  'recruitPoster-bg': { size: [750, 1334], draw: between(BLUE, 0.26, 0.9) },
  bgposter: { size: [750, 1334], draw: wave(ORANGE) },
  ebookPoster: { size: [750, 1334], draw: sheet('#f3d9cc') },
  posterBg: { size: [690, 260], draw: (width, height) => box(0, 0, width, height, '#fff') },
  shareBackground: { size: [720, 1040], draw: headed(ORANGE, 0.34) },
  share_pop_background: { size: [556, 989], draw: wave(BLUE) },
  'timetable-header': { size: [1366, 114], draw: wave(SEA) },
  'bg-radius-red': { size: [750, 360], draw: wave(EMBER) },
  'evaluation-bg': { size: [600, 700], draw: wave(LIGHT) },
}

/** Names of backgrounds that aren't in the table. */
const GROUND = /(^|[-_])bga?([-_\d]|$)|Bg$|ackground|header|banner|-top$|Tip|card-\d/i

/**
 * Returns a complete picture, or undefined if the name is not that of a background, so the caller
 * has to be ready to draw something else. The table comes first and the pattern second.
 */
export function ground(name: string): string | undefined {
  // For a known name, `replace` with a plain string changes only the first `<svg`, which is the
  // root element. Without the added attribute, a viewer would keep the proportions and leave empty
  // strips in a box of another shape. Pictures made from the pattern don't get it and keep their
  // proportions.
  const known = grounds[name]
  // Stretches to any size.
  if (known)
    return svg(...known.size, known.draw(...known.size)).replace('<svg', '<svg preserveAspectRatio="none"')
  // The letters "bg" count only as a separate piece or at the end of the name: "bg_2" and "homebg"
  // match, "subgroup" doesn't. The pattern has no `g` flag, so `test` keeps no position between
  // calls and the constant can be shared.
  if (!GROUND.test(name)) return undefined
  // The palette depends on the whole name, so the same name has the same colours each time, while
  // two similar names can differ.
  const { main, deep, light } = paletteFor(name)
  // The first test that fits wins. "orange-header" becomes orange although it also contains
  // "header", "home-bg" runs from `main` to the darker `deep`, and "home-banner" runs from `light`
  // to `main`.
  const colours = /red|orange/.test(name) ? ORANGE : /bg|header/i.test(name) ? [main, deep] : [light, main]
  // The size appears twice and must be the same in both places, or the wave would end before the
  // edge or be cut off.
  return svg(750, 360, wave(colours)(750, 360))
}
