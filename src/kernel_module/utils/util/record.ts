import { decodeText } from './text'
import { isJson } from './value'

declare const content: unique symbol

/** What travels encoded in one field of a page's query. Nothing else reads it, so that nobody forgets to decode it. */
export interface Packed<T> {
  readonly [content]: T
}

/** A record, a list or a text as one field of the next page's query. */
export function pack<T extends string | object>(value: T): Packed<T> {
  const text = typeof value === 'string' ? value : JSON.stringify(value)
  return encodeURIComponent(text) as unknown as Packed<T>
}

/** Reads a record or a list there. Links from outside bring it encoded or not, or broken: then there is none. */
export function unpack<T extends object>(packed: Packed<T> | string = ''): T | undefined {
  const text = String(packed)
  const json = isJson(text) ? text : decodeText(text)
  return isJson(json) ? (JSON.parse(json) as T) : undefined
}

/** Reads a text there, encoded or not. One that is missing is empty. */
export const unpackText = (packed: Packed<string> | string = ''): string => decodeText(String(packed))
