/** The console, in three levels. Values of secret fields are replaced by "***". */
const SECRET =
  'pass(?:word)?|pwd|token|secret\\w*|sig|sign|signature|authorization|credential|(?<![a-z])(?:sms)?code'
const secretField = new RegExp(`(?:${SECRET})$`, 'i')
/** The same within a text: `token=...` in a URL, `"token":"..."` in JSON. */
const secretPair = new RegExp(`((?:${SECRET})\\\\?"?\\s*[=:]\\s*\\\\?"?)[^\\\\"&,}]+`, 'gi')

const hideText = (text: string) => text.replace(secretPair, '$1***')

function hideField(key: string, value: unknown): unknown {
  if (secretField.test(key)) return '***'
  return typeof value === 'string' ? hideText(value) : value
}

function redacted(detail: unknown): unknown {
  if (typeof detail === 'string') return hideText(detail)
  // The HTTP client's errors contain the whole request, including headers. Log the stack only.
  if (detail instanceof Error) return hideText(detail.stack ?? `${detail.name}: ${detail.message}`)
  if (typeof detail !== 'object' || detail === null) return detail
  try {
    return JSON.parse(JSON.stringify(detail, hideField))
  } catch {
    return '[unreadable]'
  }
}

const writeTo =
  (level: 'info' | 'warn' | 'error') =>
  (text: string, ...details: unknown[]): void =>
    console[level](hideText(text), ...details.map(redacted))

export const log = { info: writeTo('info'), warn: writeTo('warn'), error: writeTo('error') }
