import { config } from '../../common/config'
import { emojiList, type Emoji } from './emojiList'

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

const byCode = new Map<string, Emoji>()
for (const emoji of emojiList.flat()) if (!byCode.has(emoji.alt)) byCode.set(emoji.alt, emoji)

/** The address of an emoji's picture. */
export const emojiSource = ({ url }: Emoji): string => `${config.staticSrc}/static/imgs/emoji/${url}`

function picture(code: string): string {
  const emoji = byCode.get(code)
  return emoji ? `<img src="${emojiSource(emoji)}" alt="${code.slice(1, -1)}">` : code
}

/**
 * What somebody typed, ready for `rich-text`: markup stays text, lines break, codes like "[微笑]" become pictures.
 * For showing alone, and only once: records keep the text as it was typed.
 */
export function messageNodes(text: unknown): string {
  return String(text ?? '')
    .replace(/[&<>"]/g, (sign) => signs[sign])
    .replace(/\r?\n/g, '<br/>')
    .replace(/\[[^[\]()|]*\]/g, picture)
}
