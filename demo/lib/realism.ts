/**
 * Makes responses look like those of real schools' backends, which are less tidy than the demo. README.md lists the
 * differences. Handlers and data don't notice: ids are translated on their way out, and back on their way in.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { changeOrg, GETUSERINFO } from '../../src/kernel_module/api/paths'
import { isNo } from '../../src/kernel_module/utils/util/flag'
import { instantOf } from '../../src/kernel_module/utils/util/schoolTime'
import { flagFields } from './flagFields'
import { hash } from './hash'

let isOn = false
export const setRealism = (on: boolean) => void (isOn = on)

/** An id of the demo has 19 digits (see school/ids.ts), but a JavaScript number has room for 15 only. */
const LONG_ID = /(?<!\d)17([1-9]\d{7})00(\d{7})(?!\d)/g
const SHORT_ID = /(?<!\d)([1-9]\d{7})(\d{7})(?!\d)/g

/** A text with the ids that phones know. */
export const shownIds = (text: string) => (isOn ? text.replace(LONG_ID, '$1$2') : text)

/** Known since the login, and missing in later records of the same user. */
const OPTIONAL: Record<string, string[]> = {
  [changeOrg]: ['telphone', 'teacher', 'busOptions'],
  [GETUSERINFO]: ['telphone', 'teacher', 'busOptions'],
}

const TYPES = join(import.meta.dirname, '../../src/kernel_module/api/paths')
const flags = new Set(flagFields(readdirSync(TYPES).map((file) => readFileSync(join(TYPES, file), 'utf8'))))
/** For the app, these are yes if they are missing. */
for (const name of ['isOnLine', 'isOnline', 'isStart', 'isBought', 'isScore', 'delivery']) flags.delete(name)

const TIME = /^\d{4}-\d\d-\d\d \d\d:\d\d(:\d\d)?$/

interface Place {
  origin: string
  path?: string
  /** The hosted messaging service has ids as text. Only the gateway's records in its messages have numbers. */
  isMessaging?: boolean
}

/** JSON as phones get it. The records have static files as "/cdn/…", but the app expects full addresses. */
export function outgoing(json: string, { origin, path = '', isMessaging }: Place): string {
  const text = json.replaceAll('"/cdn/', `"${origin}/cdn/`)
  // The map service isn't the school's.
  if (!isOn || !text || path.startsWith('/ws/')) return text
  const untidy = isMessaging ? text : JSON.stringify(JSON.parse(text, untidied(OPTIONAL[path])))
  // In a JSON text within JSON, a backslash precedes each quotation mark.
  const quoted = isMessaging ? /(\\+")(\d{15})\1(?!:)/g : /(\\*")(\d{15})\1(?!:)/g
  return shownIds(untidy).replace(quoted, '$2')
}

/** The same value as other services write it. */
function inOtherWords(name: string, value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'string' && TIME.test(value)) return new Date(instantOf(value)).toISOString()
  return flags.has(name) && isNo(value as string) ? null : value
}

/** For JSON.parse. Empty fields count as optional: half of them become null, the others are left out. */
const untidied = (optional: string[] = []) =>
  function (this: unknown, name: string, value: unknown): unknown {
    if (optional.includes(name)) return undefined
    if (isPart(value)) return { ...value, records: value.records.slice(0, -1) }
    const isEmpty = value === '' || (Array.isArray(value) && !value.length)
    if (!isEmpty || Array.isArray(this)) return inOtherWords(name, value)
    return hash(name, 2) ? null : undefined
  }

/** One page of a longer list. */
const isPart = (value: unknown): value is { records: unknown[] } => {
  const { records, total } = (value ?? {}) as { records?: unknown; total?: number }
  return Array.isArray(records) && records.length > 1 && records.length < Number(total)
}

/** What a phone has sent, with the demo's own ids. */
export function incoming<T>(sent: T): T {
  if (!isOn) return sent
  return JSON.parse(JSON.stringify(sent), (_name, value: unknown) => {
    if (typeof value !== 'string' && typeof value !== 'number') return value
    const text = String(value).replace(SHORT_ID, '17$100$2')
    return text === String(value) ? value : text
  }) as T
}

/** Headers that let browsers keep a response, which the app must not take for the current state. */
export const cacheHeaders = () =>
  isOn
    ? { 'cache-control': 'max-age=60', 'last-modified': new Date(Date.now() - 30 * 86_400_000).toUTCString() }
    : {}
