import { config } from '../../common/config'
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

/**
 * Converts typed text to HTML for `rich-text`: escapes markup, keeps line breaks, and replaces codes like "[微笑]" with
 * pictures. Call it once, in the template: records keep the text as typed.
 */
export function messageNodes(text: unknown): string {
  return String(text ?? '')
    .replace(/[&<>"]/g, (sign) => signs[sign])
    .replace(/\r?\n/g, '<br/>')
    .replace(/\[[^[\]()|]*\]/g, picture)
}
