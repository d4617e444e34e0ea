/** Text for pictures: cut, or broken into lines, by the number of characters. */

/** Moves a cut out of a surrogate pair, such as an emoji. */
const edge = (text: string, at: number) => (/[\uDC00-\uDFFF]/.test(text.charAt(at)) ? at - 1 : at)

/** Like `slice`, but never splits an emoji. */
export const pieceOf = (text = '', from: number, to = text.length) =>
  text.slice(edge(text, from), edge(text, to))

/** Ends in "..." if the text was longer. */
export const cutText = (text = '', longest: number) =>
  text.length > longest ? `${pieceOf(text, 0, longest)}...` : text

/** Lines of `length` characters. If there are more than `most`, the last one ends in "...". */
export function breakText(text = '', length: number, most = Infinity): string[] {
  const count = Math.min(most, Math.ceil(text.length / length))
  const lines = Array.from({ length: count }, (_, at) => pieceOf(text, at * length, (at + 1) * length))
  if (text.length > length * count) lines[count - 1] += '...'
  return lines
}
