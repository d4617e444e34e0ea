/**
 * Reads what other people's phones have sent. Anybody can send anything, so a value of another type counts as missing.
 */
import { normalize } from '../../tools/calls/normalize'

type Reader<T> = (value: unknown) => T | undefined
type Readers = Record<string, Reader<unknown>>
type Found<Fields extends Readers> = { [Name in keyof Fields]?: Exclude<ReturnType<Fields[Name]>, undefined> }

/** Some backends send ids as numbers. */
export const asText: Reader<string> = (value) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : undefined

/** A positive number. */
export const asSize: Reader<number> = (value) =>
  Number(value) > 0 && Number.isFinite(Number(value)) ? Number(value) : undefined

export const recordOf =
  <Fields extends Readers>(fields: Fields): Reader<Found<Fields>> =>
  (value) => {
    if (typeof value !== 'object' || value === null) return undefined
    const given = value as Record<string, unknown>
    const found = Object.entries(fields).map(([name, read]) => [name, read(given[name])] as const)
    return Object.fromEntries(found.filter(([, one]) => one !== undefined)) as Found<Fields>
  }

export const listOf =
  <T>(read: Reader<T>): Reader<T[]> =>
  (value) =>
    Array.isArray(value) ? value.flatMap((one) => read(one) ?? []) : undefined

/** Parses a JSON object and returns these fields of it. Returns `undefined` for any other text. */
export function recordIn<Fields extends Readers>(json: unknown, fields: Fields): Found<Fields> | undefined {
  if (typeof json !== 'string') return undefined
  try {
    return recordOf(fields)(normalize(JSON.parse(json) as unknown))
  } catch {
    return undefined
  }
}
