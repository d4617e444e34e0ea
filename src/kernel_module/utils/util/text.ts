import { log } from '../../tools/log'

/** 7 → 07 */
export function formatNumber(value: number | string): string {
  return String(value).padStart(2, '0')
}

/** 3725 → 01:02:05. In minutes and seconds alone 62:05. */
export function clockText(seconds: number, parts: 2 | 3 = 3): string {
  const whole = Math.max(0, Math.floor(seconds) || 0)
  const [minutes, rest] = [Math.floor(whole / 60), whole % 60]
  const shown = parts === 2 ? [minutes, rest] : [Math.floor(minutes / 60), minutes % 60, rest]
  return shown.map(formatNumber).join(':')
}

/** 1234567.891 with two decimals → 1,234,567.89. Cut, not rounded, and on the text: 4.35 has no exact binary form. */
export function formatNum(value: number | string, digits = 0): string {
  const [whole = '', decimals = ''] = String(value).split('.')
  const kept = decimals.slice(0, digits).replace(/0+$/, '')
  return whole.replace(/\B(?=(\d{3})+$)/g, ',') + (kept && `.${kept}`)
}

/** Only more than 60 is carried over: the length of a one-minute clip reads 60秒, of an hour's lesson 60分0秒. */
function carry(count: number): [carried: number, rest: number] {
  return count > 60 ? [Math.floor(count / 60), count % 60] : [0, count]
}

/** 3661 → 1小时1分1秒; with the unit ":" → 1:1:1 */
export function formatSeconds(value: number | string, unit?: string): string {
  const [allMinutes, seconds] = carry(parseInt(String(value), 10) || 0)
  const [hours, minutes] = carry(allMinutes)
  return [
    hours > 0 ? `${hours}${unit || '小时'}` : '',
    minutes > 0 ? `${minutes}${unit || '分'}` : '',
    `${seconds}${unit ? '' : '秒'}`,
  ].join('')
}

/** A size in kilobytes, in the larger unit from a tenth of it on: 500 → 0.49MB */
export function convertFileSize(kilobytes: number | string): string {
  const size = Number(kilobytes) || 0
  const [amount, unit] =
    size < 102.4 ? [size, 'KB'] : size < 104857.6 ? [size / 1024, 'MB'] : [size / 1048576, 'GB']
  return amount.toFixed(2).replace('.00', '') + unit
}

/** Puts an id into the first {placeholder} of a path. Ids come from links, so they must not reshape the path. */
export function replaceId(path: string, id: number | string): string {
  return path.replace(/\{.*?\}/, () => encodeURIComponent(id))
}

/** Masks what the patterns find with as many asterisks. A pattern that is no regular expression is passed over. */
export function replaceRegExp(text: string, patterns: string[]): string {
  return patterns.reduce((masked, pattern) => {
    try {
      return masked.replace(new RegExp(pattern, 'g'), (match) => '*'.repeat(match.length))
    } catch {
      log.warn('replaceRegExp: not a regular expression', pattern)
      return masked
    }
  }, text)
}

/** The query of a link, not decoded. A name without "=" has no value. */
export function urlParamHash(url: string): Record<string, string | undefined> {
  const fields = url.slice(url.indexOf('?') + 1).split('&')
  return Object.fromEntries(fields.filter(Boolean).map((field) => field.split('=')))
}

/** Decodes a value that its sender percent-encoded; one that was not encoded after all comes back as it is. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The text that `encodeBase64` has packed; nothing where it is none. */
export function decodeBase64(text: string): string | undefined {
  try {
    const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return undefined
  }
}

/** Base64 of the text's UTF-8 form; `btoa` alone refuses Chinese. */
export function encodeBase64(text: string): string {
  return btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))
}
