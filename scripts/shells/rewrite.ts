import { readFileSync, writeFileSync } from 'node:fs'

/** The text to find, its replacement, and how often it occurs (default: once). */
export type Change = [there: string, wanted: string, times?: number]

/** Throws if a text isn't found: a new version of Capacitor may have changed its files, and the change would be lost. */
export function rewrite(file: string, changes: Change[]): void {
  let text = readFileSync(file, 'utf8')
  for (const [there, wanted, times = 1] of changes) {
    const parts = text.split(there)
    const found = parts.length - 1
    if (found !== times) throw new Error(`${file} has "${there}" ${found} times, not ${times}`)
    text = parts.join(wanted)
  }
  writeFileSync(file, text)
}
