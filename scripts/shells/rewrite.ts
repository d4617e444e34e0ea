import { readFileSync, writeFileSync } from 'node:fs'

/** What stands in a file, what is to stand there instead, and how often it stands there where that is not once. */
export type Change = [there: string, wanted: string, times?: number]

/** A newer framework may have moved what a change is for: then nobody should get half a project. */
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
