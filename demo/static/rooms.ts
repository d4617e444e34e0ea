import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The upright recording of a live room; each shows the host of its own. */
export function roomRecording(path: string): Buffer | undefined {
  const [, number] = /\/rooms\/(\d+)\.mp4$/.exec(path) ?? []
  const file = join(import.meta.dirname, 'rooms', `${number}.mp4`)
  return number && existsSync(file) ? readFileSync(file) : undefined
}
