/** Small formatters for templates (`$filters.ago(time)`) and scripts. */
import { shallowRef, triggerRef, type App } from 'vue'
import type { Labels } from '@/kernel_module/api/paths'
import { config } from '@/kernel_module/common/config'
import { formatBy, instantOf, type DateValue } from '@/kernel_module/utils/util/schoolTime'
import { keptLabels } from './keptLabels'
import { log } from './log'

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const MONTH = 30 * DAY

const DATE_PATTERNS: Record<string, string> = {
  'MMDD HH:mm': 'MM-DD HH:mm',
  'YYYY-MM-DD': 'YYYY-MM-DD',
}

export function dateString(value: DateValue, format = ''): string {
  return formatBy(value || undefined, DATE_PATTERNS[format] ?? 'YYYY-MM-DD HH:mm:ss')
}

/** "刚刚" below three minutes, then the largest whole unit, and '' from a month on. */
function distance(seconds: number, direction: '前' | '后'): string {
  if (seconds < 3 * MINUTE) return '刚刚'
  if (seconds < HOUR) return `${Math.floor(seconds / MINUTE)}分钟${direction}`
  if (seconds < DAY) return `${Math.floor(seconds / HOUR)}小时${direction}`
  if (seconds < MONTH) return `${Math.floor(seconds / DAY)}天${direction}`
  return ''
}

export function ago(value: DateValue): string {
  const seconds = (Date.now() - instantOf(value || undefined)) / 1000
  if (Number.isNaN(seconds)) return ''
  return distance(seconds, '前') || `${Math.floor(seconds / MONTH)}个月前`
}

export function inFuture(value: DateValue): string {
  const seconds = (instantOf(value || undefined) - Date.now()) / 1000
  if (Number.isNaN(seconds)) return ''
  return distance(seconds, '后') || dateString(value, 'MMDD HH:mm')
}

export function toFixed(value: unknown, digits = 2): string {
  return Number(value) ? Number(value).toFixed(digits) : '0.00'
}

export function toInt(value: unknown): number {
  return value ? parseInt(String(value), 10) : 0
}

/** The gateway sends percentages as numbers from 0 to 100. The "%" is up to the template. */
export function toPercentage(value: unknown, digits = 2): string {
  return Number(value) ? Number(value).toFixed(digits) : ''
}

export function endOfStr(value: unknown, count = 6): string {
  return count > 0 ? String(value || '').slice(-count) : ''
}

const DATE_TOKENS: [token: RegExp, read: (date: Date) => number][] = [
  [/M+/, (date) => date.getMonth() + 1],
  [/d+/, (date) => date.getDate()],
  [/h+/, (date) => date.getHours()],
  [/m+/, (date) => date.getMinutes()],
  [/s+/, (date) => date.getSeconds()],
  [/q+/, (date) => Math.floor(date.getMonth() / 3) + 1],
  [/S/, (date) => date.getMilliseconds()],
]

/** Formats the day of a "date time" text by a pattern like yyyy-MM-dd. Returns any other text unchanged. */
export function formateDate(value: string | null | undefined, pattern: string): string {
  const text = value ?? ''
  const [, year = '', month, day] = /^(\d+)-(\d+)-(\d+) [^ ]*$/.exec(text) ?? []
  if (!year) return text
  const date = new Date(Number(year), Number(month) - 1, Number(day))
  const withYear = pattern.replace(/y+/, (run) => String(date.getFullYear()).slice(-run.length))
  return DATE_TOKENS.reduce(
    (filled, [token, read]) =>
      filled.replace(token, (run) => String(read(date)).padStart(Math.min(run.length, 2), '0')),
    withYear,
  )
}

let loadDict: (type: string) => Promise<Labels> = () => Promise.reject(new Error('no dictionary loader'))
const dictionaries = keptLabels('dict', (type) => loadDict(type))
const arrivals = shallowRef(0)

function ask(type: string): void {
  dictionaries.fetch(type).then(
    () => triggerRef(arrivals),
    (error) => log.warn('no dictionary', type, error),
  )
}

/**
 * The label of a dictionary code. The first use of a dictionary fetches it; the template updates once it has loaded.
 */
export function dict(code: number | string, type = ''): string {
  void arrivals.value
  const known = dictionaries.known(type)
  if (!known) ask(type)
  return known?.[code] ?? ''
}

/** The URL for a processed copy of the picture, on the host that can process it. */
function processed(address: string, steps: string): string {
  const { ossRESSrc, obsStaticSrc } = config
  // The bucket may be a folder of the static host.
  const isThere = obsStaticSrc.startsWith(ossRESSrc) && address.startsWith(`${obsStaticSrc}/`)
  const swapped = ossRESSrc && !isThere ? address.replace(ossRESSrc, () => obsStaticSrc) : address
  if (!swapped) return address
  return `${swapped}${swapped.includes('?') ? '&' : '?'}x-image-process=image${steps}`
}

function resize(width: number, height: number): string {
  const sizes = (width > 0 ? `,w_${width}` : '') + (height > 0 ? `,h_${height}` : '')
  return sizes && `/resize${sizes}`
}

type Address = string | null | undefined

export function toCompress(address: Address, width = 0, height = 0, quality = 80): string | undefined {
  return address ? processed(address, `${resize(width, height)}/quality,Q_${quality}`) : undefined
}

/** Takes a URL, or HTML, whose pictures are resized. */
export function toSize(value: Address, width = 0, height = 0): string | undefined {
  if (!value) return undefined
  const steps = resize(width, height)
  if (!value.startsWith('<')) return processed(value, steps)
  return value.replace(
    /(<img\b[^>]*?\ssrc\s*=\s*)(["'])(.*?)\2/gi,
    (_, start: string, quote: string, source: string) => start + quote + processed(source, steps) + quote,
  )
}

export function toJPGQuality(address: Address, quality = 80): string | undefined {
  return address ? processed(address, `/quality,Q_${quality}`) : undefined
}

export function toScale(address: Address, ratio?: number): string | undefined {
  return address ? processed(address, ratio ? `/resize,p_${Math.round(ratio * 100)}` : '') : undefined
}

export const filters = {
  dateString,
  ago,
  inFuture,
  toFixed,
  toInt,
  toPercentage,
  endOfStr,
  dict,
  formateDate,
  toCompress,
  toSize,
  toJPGQuality,
  toScale,
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $filters: typeof filters
  }
}

/** Adds `$filters` to all templates. The request core passes in the loader, because it can't be imported here. */
export function installFilters(app: App, dictionaryLoader: (type: string) => Promise<Labels>): void {
  loadDict = dictionaryLoader
  app.config.globalProperties.$filters = filters
}
