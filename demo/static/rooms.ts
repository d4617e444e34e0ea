/*
 * Finds a recording by the number in the address, and answers undefined for other paths or a
 * missing file.
 */
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

/** A live room's recording, in portrait format. */
export function roomRecording(path: string): Buffer | undefined {
  const [, number] = /\/rooms\/(\d+)\.mp4$/.exec(path) ?? []
  const file = join(import.meta.dirname, 'rooms', `${number}.mp4`)
  return number && existsSync(file) ? readFileSync(file) : undefined
}
