/** Texts as pictures have room for them: counted, cut, and broken into lines. */

/** A sign that counts as two characters, such as an emoji, is never torn. */
const edge = (text: string, at: number) => (/[\uDC00-\uDFFF]/.test(text.charAt(at)) ? at - 1 : at)

/** The characters from one place to another. */
export const pieceOf = (text = '', from: number, to = text.length) =>
  text.slice(edge(text, from), edge(text, to))

/** A longer text ends in "...". */
export const cutText = (text = '', longest: number) =>
  text.length > longest ? `${pieceOf(text, 0, longest)}...` : text

/** Lines of so many characters; when there are more than `most`, the last one ends in "...". */
export function breakText(text = '', length: number, most = Infinity): string[] {
  const count = Math.min(most, Math.ceil(text.length / length))
  const lines = Array.from({ length: count }, (_, at) => pieceOf(text, at * length, (at + 1) * length))
  if (text.length > length * count) lines[count - 1] += '...'
  return lines
}
