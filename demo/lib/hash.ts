/** A number from 0 on that fits a text, the same in every run: for what should differ, but not by chance. */
export function hash(text: string, below: number): number {
  let value = 2166136261
  for (const sign of text) value = Math.imul(value ^ sign.codePointAt(0)!, 16777619)
  return ((value ^ (value >>> 13)) >>> 0) % below
}
