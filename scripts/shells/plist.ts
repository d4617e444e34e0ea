/**
 * Turns nested strings, booleans, arrays and objects into the XML of a property list; `plistValue`
 * and `plistEntries` call each other for nested objects.
 */
export type PlistValue = string | boolean | PlistValue[] | { [key: string]: PlistValue }

/**
 * The ampersand has to go first. In the other order, "<" would become `&lt;` and then `&amp;lt;`,
 * which reads as the text "&lt;".
 */
const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** The entries of a property list, without the `<dict>` around them. */
export const plistEntries = (entries: Record<string, PlistValue>): string =>
  Object.entries(entries)
    .map(([key, value]) => `<key>${key}</key>\n${plistValue(value)}`)
    .join('\n')

export function plistValue(value: PlistValue): string {
  if (typeof value === 'boolean') return `<${value}/>`
  if (typeof value === 'string') return `<string>${escaped(value)}</string>`
  if (Array.isArray(value)) return `<array>\n${value.map(plistValue).join('\n')}\n</array>`
  return `<dict>\n${plistEntries(value)}\n</dict>`
}

export const plistFile = (entries: Record<string, PlistValue>): string =>
  `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
${plistValue(entries)}
</plist>
`
