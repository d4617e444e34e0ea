/*
 * Stores the first file of an upload in memory under a generated name, and returns a URL with that
 * name.
 */
import type { Call } from '../lib/gateway'
import { kept } from '../lib/state'
import { id } from './ids'
import type { School } from './school'

/** Uploaded files by their generated name. */
export const uploadsOf = kept((_school: School) => new Map<string, { type: string; data: Buffer }>())

export function keepUpload({ files, school, headers, fail }: Call): {
  url: string
  name: string
  fileName: string
} {
  const [file] = files
  if (!file) return fail(0, '没有收到文件')
  const sent = uploadsOf(school)
  const { filename: fileName } = file
  // Numbers start at 1 and grow with the map, so names don't repeat. "photo.final.jpg" keeps the
  // extension "jpg".
  const name = `${id('upload', sent.size + 1)}.${fileName.split('.').pop()}`
  sent.set(name, { type: file.mimetype, data: file.data })
  return { url: `http://${headers.host}/cdn/upload/${name}`, name: fileName, fileName }
}
