import { decodeText } from './text'
import { isJson } from './value'

declare const content: unique symbol

/** An encoded value in a page's query. The type makes sure that nobody uses it without decoding. */
export interface Packed<T> {
  readonly [content]: T
}

/** Encodes an object, a list or a text as one query parameter. */
export function pack<T extends string | object>(value: T): Packed<T> {
  const text = typeof value === 'string' ? value : JSON.stringify(value)
  return encodeURIComponent(text) as unknown as Packed<T>
}

/** Decodes an object or a list. Links from outside may have it unencoded, or invalid: then it returns `undefined`. */
export function unpack<T extends object>(packed: Packed<T> | string = ''): T | undefined {
  const text = String(packed)
  const json = isJson(text) ? text : decodeText(text)
  return isJson(json) ? (JSON.parse(json) as T) : undefined
}

/** Decodes a text, encoded or not. Returns '' if it is missing. */
export const unpackText = (packed: Packed<string> | string = ''): string => decodeText(String(packed))
