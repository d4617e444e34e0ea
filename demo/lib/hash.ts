/** A number from 0 to `below` - 1 that is always the same for a text. Use it instead of random numbers. */
export function hash(text: string, below: number): number {
  let value = 2166136261
  for (const sign of text) value = Math.imul(value ^ sign.codePointAt(0)!, 16777619)
  return ((value ^ (value >>> 13)) >>> 0) % below
}
