import { config } from '../../common/config'
import { htmlToText } from '../util/text'
import { emojiList, type Emoji } from './emojiList'

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

const byCode = new Map<string, Emoji>()
for (const emoji of emojiList.flat()) if (!byCode.has(emoji.alt)) byCode.set(emoji.alt, emoji)

/** The URL of an emoji's picture. */
export const emojiSource = ({ url }: Emoji): string => `${config.staticSrc}/static/imgs/emoji/${url}`

function picture(code: string): string {
  const emoji = byCode.get(code)
  return emoji ? `<img src="${emojiSource(emoji)}" alt="${code.slice(1, -1)}">` : code
}

/** Replaces codes like "[微笑]" with pictures, except inside of tags. */
const withPictures = (html: string) =>
  html.replace(/<[^>]*>|\[[^[\]()|]*\]/g, (part) => (part.startsWith('<') ? part : picture(part)))

/** Typed text as HTML that shows it as it was typed. */
export const escaped = (text: unknown): string =>
  String(text ?? '')
    .replace(/[&<>"]/g, (sign) => signs[sign])
    .replace(/\r?\n/g, '<br/>')

/** Converts typed text for `rich-text`. Call it once, in the template: records keep the text as typed. */
export const messageNodes = (text: unknown): string => withPictures(escaped(text))

/** Mentions and welcomes were typed, like texts. The other cards, and prepared phrases, are HTML from the school. */
export const isMarkup = (kind?: string): boolean => !!kind && !['AT', 'WELCOME'].includes(kind)

/** Some cards mark their line breaks only with "\n". Next to a paragraph, that is no line break. */
const withBreaks = (html: string) =>
  html.replace(/\s*(<\/?(?:p|div|h\d|ul|ol|li|br)\b[^>]*>)\s*/gi, '$1').replace(/\r?\n/g, '<br>')

/** Converts a card's title or a prepared phrase for `rich-text`. */
export const markupNodes = (html = ''): string => withPictures(withBreaks(html))

/** The same as text, for input fields and previews. */
export const markupText = (html = ''): string =>
  htmlToText(withBreaks(html).replace(/<br\b[^>]*>|<\/(?:p|div|h\d|li)>/gi, '\n'))
