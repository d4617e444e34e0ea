import { decodeText } from './text'
import { isJson } from './value'

/** A whole record or list as one field of the next page's query. */
export const packRecord = (record: object): string => encodeURIComponent(JSON.stringify(record))

/** Reads it there. Links from outside bring it encoded or not, or broken: then there is none. */
export function unpackRecord<T>(text = ''): T | undefined {
  const json = isJson(text) ? text : decodeText(text)
  return isJson(json) ? (JSON.parse(json) as T) : undefined
}
