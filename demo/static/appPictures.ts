/*
 * Draws an SVG for the path of one of the app's static pictures, so that no image files are needed
 * for them. appPicture() tries a chain of tests on the path and file name, and the first match
 * decides, so the order of the tests matters. Special drawings such as emoji, waves and stamps
 * come first, then medals, badges, logos and backgrounds, and then plain icons. Whatever is left
 * gets a plain picture or an emblem picked by its name, so an unknown name still yields something.
 * The small functions below the chain each build one kind of picture.
 */
import { badges, signs } from './appIcons'
import { campaignPicture } from './campaign'
import { emblemFor } from './emblems'
import { emojiPicture } from './emoji'
import { portrait } from './faces'
import { ground } from './grounds'
import { box, circle, glyph, gradient, hasGlyph, letters, paletteFor, svg } from './paint'
import { banner, logo, plain, scenery } from './scenes'

/**
 * The bare words are anchored, so that "one" doesn't match inside "phone". "top1" and its like
 * match anywhere in a name.
 */
const medals: [words: RegExp, colour: string, place: string][] = [
  [/^(no1|one|champion)$|top1/, '#f2b632', '1'],
  [/^(no2|two|second-place)$|top2/, '#a9b6c6', '2'],
  [/^(no3|three|third-place)$|top3/, '#d79566', '3'],
]

const INK = '#4e5562'
const GREY = '#a9b2bf'

/**
 * The order decides: "unselected" contains "selected", so the grey test must come before the blue
 * one. Likewise "zan_selected" becomes red before the blue test sees it.
 */
const colourOf = (name: string) => {
  if (/white|White/.test(name)) return '#ffffff'
  if (/red|_click$|loved$|^islike$|zan_selected/.test(name)) return '#f2684a'
  if (/orange/.test(name)) return '#ff6100'
  if (/gray|un(selected|collect)|_dark/.test(name)) return GREY
  if (/_click$|selected|checked|collect$|success|^good$/.test(name)) return '#3e8ef7'
  return INK
}

/** The app's own pictures under /static: icons, backgrounds, and pictures for empty lists and loading. */
export function appPicture(path: string): string {
  const file = path.split('/').pop()!
  // Drops the extension: "/static/a/icon_phone.png" gives "icon_phone".
  const name = file.replace(/\.\w+$/, '')

  if (path.includes('/emoji/')) return emojiPicture(Number(name))
  // For a name it doesn't know, campaignPicture() returns undefined, and the general tests below
  // go on.
  const ofCampaign = path.includes('/dobuleTweleve/') && campaignPicture(name)
  if (ofCampaign) return ofCampaign
  const wave = /^audio_([012])$/.exec(name)
  // The digit is the number of arcs: audio_0 is the dot alone, audio_2 has both arcs.
  if (wave) return voice(Number(wave[1]))
  // Tests the file name with its extension, because `live.gif` can only be recognised by it.
  if (/loading|live-ing|live-state|live\.gif|audio_play|plat-icon/.test(file)) return moving(name)
  if (/no_data|nodata/.test(name)) return nothing()
  if (name === 'error') return lost()
  if (/ic_woman/.test(name)) return portrait(`woman-${name}`)
  if (/Photo|head_/.test(name)) return portrait(name)
  if (name === 'home-banner') return banner('精品课程-学有所得，从容上岗', { isLink: false })
  if (name === 'icon_expired_class') return stamp('已过期')
  if (name === 'end-icon') return stamp('已结束')
  if (/guide/.test(name)) return scenery(name)

  const medal = medals.find(([words]) => words.test(name))
  if (medal) return place(medal[1], medal[2])
  const tag = /tag-icon-(\d)/.exec(name)
  // The digit is an index from 0, so tag-icon-2 gets the third colour, #c2591b.
  if (tag) return blank(['#2f74d6', '#157c70', '#c2591b', '#7554d8', '#c8457e'][Number(tag[1])])
  if (badges[name]) return badge(...badges[name])
  // Each brand has its own folder.
  if (/logo/i.test(name)) return logo(path.split('/').at(-2)!)
  const carrying = ground(name)
  if (carrying) return carrying

  // Strips the affixes at both ends, so "icon_phone" becomes "phone", which may itself be the name
  // of a glyph.
  const own = name.replace(/^(icon|ic)[-_]|[-_]icon$/g, '')
  // The table of signs goes before the icon's own name, so an entry there can override a glyph of
  // the same name.
  const sign = signs.find(([words]) => words.test(name))?.[1] ?? (hasGlyph(own) ? own : undefined)
  if (sign) return bare(sign, colourOf(name))
  return file.endsWith('.jpg') ? plain(name) : badge(emblemFor(name), paletteFor(name).main)
}

/** Grey and dark icons are outlined, coloured ones filled. */
const bare = (sign: string, colour: string) => {
  const line = `${sign}-line`
  // Falls back to the filled glyph if there is no outlined one.
  const isQuiet = colour === INK || colour === GREY
  return svg(48, 48, glyph(isQuiet && hasGlyph(line) ? line : sign, 4, 4, 40, colour))
}

/**
 * A 56 wide glyph centred on a 96 wide tile, hence the offset of 20. The tile has the same colour
 * at 14% opacity.
 */
const badge = (sign: string, colour: string) =>
  svg(96, 96, `${box(0, 0, 96, 96, colour, 28, 'opacity=".14"')}${glyph(sign, 20, 20, 56, colour)}`)

/** Coloured tiles on which the app draws a letter. */
const blank = (colour: string) =>
  svg(
    96,
    96,
    `${gradient('b', colour, colour)}${box(0, 0, 96, 96, colour, 32)}${circle(84, 14, 30, '#fff', 0.16)}${circle(10, 92, 24, '#fff', 0.12)}`,
  )

const place = (colour: string, number: string) =>
  svg(
    96,
    96,
    `<path d="M28 8h16l10 30H36Z" fill="#3e8ef7"/><path d="M68 8H52L42 38h18Z" fill="#6fb1ff"/>${circle(48, 58, 30, colour)}${circle(48, 58, 23, '#fff', 0.28)}${letters(number, { x: 48, y: 70, size: 34, fill: '#fff', bold: true, anchor: 'middle' })}`,
  )

const stamp = (text: string) =>
  svg(
    120,
    120,
    `<g transform="rotate(18 60 60)"><circle cx="60" cy="60" r="46" fill="none" stroke="#a9b2bf" stroke-width="4"/><circle cx="60" cy="60" r="38" fill="none" stroke="#a9b2bf" stroke-width="1.5"/>${letters(text, { x: 60, y: 69, size: 25, fill: '#a9b2bf', bold: true, anchor: 'middle' })}</g>`,
  )

const nothing = () =>
  svg(
    400,
    300,
    `<ellipse cx="200" cy="246" rx="130" ry="16" fill="#e9edf2"/>
<path d="M110 150l90-34 90 34v72l-90 34-90-34Z" fill="#dfe6ee"/><path d="M200 184v72l90-34v-72Z" fill="#cfd9e4"/><path d="M110 150l90 34-26 26-90-34Z" fill="#f0f4f8"/><path d="M290 150l-90 34 26 26 90-34Z" fill="#e6ecf3"/>
<path d="M200 112c-10-22 22-26 16-46-4-14-24-12-26 2" fill="none" stroke="#b9c6d5" stroke-width="4" stroke-dasharray="2 9" stroke-linecap="round"/>
<g transform="translate(176 38) rotate(-14)"><path d="M0 14 40 0 26 34 17 21Z" fill="#8fb8ea"/><path d="M17 21 40 0 22 25Z" fill="#6d9fdc"/></g>
${circle(92, 98, 5, '#ffc98f')}${circle(312, 88, 7, '#bfe3dc')}`,
  )

const lost = () =>
  svg(
    600,
    420,
    `${box(0, 0, 600, 420, '#fff')}<ellipse cx="300" cy="352" rx="190" ry="20" fill="#eef1f5"/>
<path d="M196 286a62 62 0 0 1 8-123 92 92 0 0 1 176-16 70 70 0 0 1 26 139Z" fill="#dbe8f8"/>
${circle(262, 212, 8, '#5b7fae')}${circle(340, 212, 8, '#5b7fae')}<path d="M280 250q21-16 42 0" fill="none" stroke="#5b7fae" stroke-width="7" stroke-linecap="round"/>
<path d="M300 286v34m0 0h-60v24m60-24h70v18" fill="none" stroke="#8fb0d8" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>${box(226, 340, 28, 18, '#ffb454', 5)}${box(356, 334, 28, 18, '#ffb454', 5)}`,
  )

/** A voice message: a dot with up to three waves. */
const voice = (waves: number) =>
  svg(
    48,
    48,
    `${circle(10, 24, 4, '#1f6fe0')}${['M17 15q8 9 0 18', 'M25 9q13 15 0 30']
      .slice(0, waves)
      .map(
        (wave) => `<path d="${wave}" fill="none" stroke="#1f6fe0" stroke-width="4" stroke-linecap="round"/>`,
      )
      .join('')}`,
  )

/** Three moving bars, for loading and for sound. */
const moving = (name: string) => {
  // Live and audio pictures get red bars, other loading pictures blue ones.
  const colour = /live|audio/.test(name) ? '#f2684a' : '#3e8ef7'
  // Height and y are animated together to keep the bar centred on y = 48: 30 + 36 / 2 and 41 + 14
  // / 2 are both 48.
  const bar = (x: number, begin: string) =>
    `<rect x="${x}" y="30" width="9" height="36" rx="4.5" fill="${colour}"><animate attributeName="height" values="36;14;36" dur="1s" begin="${begin}" repeatCount="indefinite"/><animate attributeName="y" values="30;41;30" dur="1s" begin="${begin}" repeatCount="indefinite"/></rect>`
  // Negative starts put the second and third bar a third and two thirds into the cycle, so they
  // are out of step from the first frame.
  return svg(96, 96, bar(24, '0s') + bar(43, '-.33s') + bar(62, '-.66s'))
}
