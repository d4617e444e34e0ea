import { log } from '../../tools/log'

/** 7 → 07 */
export function formatNumber(value: number | string): string {
  return String(value).padStart(2, '0')
}

/** 3725 → 01:02:05, or 62:05 with two parts. */
export function clockText(seconds: number, parts: 2 | 3 = 3): string {
  const whole = Math.max(0, Math.floor(seconds) || 0)
  const [minutes, rest] = [Math.floor(whole / 60), whole % 60]
  const shown = parts === 2 ? [minutes, rest] : [Math.floor(minutes / 60), minutes % 60, rest]
  return shown.map(formatNumber).join(':')
}

/** 1234567.891 with two decimals → 1,234,567.89. Cuts the text instead of rounding: 4.35 has no exact binary form. */
export function formatNum(value: number | string, digits = 0): string {
  const [whole = '', decimals = ''] = String(value).split('.')
  const kept = decimals.slice(0, digits).replace(/0+$/, '')
  return whole.replace(/\B(?=(\d{3})+$)/g, ',') + (kept && `.${kept}`)
}

/** Carries only above 60: a one-minute clip shows 60秒, an hour's lesson 60分0秒. */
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

/** Takes kilobytes, and uses the larger unit from a tenth of it: 500 → 0.49MB */
export function convertFileSize(kilobytes: number | string): string {
  const size = Number(kilobytes) || 0
  const [amount, unit] =
    size < 102.4 ? [size, 'KB'] : size < 104857.6 ? [size / 1024, 'MB'] : [size / 1048576, 'GB']
  return amount.toFixed(2).replace('.00', '') + unit
}

/** Replaces the first {placeholder} in a path. Encodes the id: it may come from a link and must not change the path. */
export function replaceId(path: string, id: number | string): string {
  return path.replace(/\{.*?\}/, () => encodeURIComponent(id))
}

/** The text of an HTML string. Its lines and blocks run together. */
export function htmlToText(html = ''): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const hidden of body.querySelectorAll('script, style')) hidden.remove()
  return body.textContent?.trim() ?? ''
}

const LINE_EDGE = /<\/?(?:br|p|div|section|blockquote|pre|h\d|li|t[dh])\b/gi

/** The same on one line, with spaces between lines and blocks. */
export const plainText = (html = ''): string =>
  htmlToText(html.replace(LINE_EDGE, ' $&')).replace(/\s+/g, ' ')

/** Replaces all matches with asterisks. Skips patterns that are invalid regular expressions. */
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

/** Reads a link's query parameters without decoding them. A name without "=" has the value `undefined`. */
export function urlParamHash(url: string): Record<string, string | undefined> {
  const fields = url.slice(url.indexOf('?') + 1).split('&')
  return Object.fromEntries(fields.filter(Boolean).map((field) => field.split('=')))
}

/** Decodes a percent-encoded text. Returns a text unchanged if it wasn't encoded. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Reverses `encodeBase64`. Returns `undefined` if the text is invalid. */
export function decodeBase64(text: string): string | undefined {
  try {
    const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return undefined
  }
}

/** Base64 of the UTF-8 text: `btoa` alone refuses Chinese. */
export function encodeBase64(text: string): string {
  return btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''))
}
