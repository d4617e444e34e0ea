/**
 * Finds the files that the phone needs to play a stream offline: segments, keys and separate sound. Addresses may expire,
 * so the stored playlists have the files' numbers instead: "{2}". The same stream always gives the same playlists.
 */
import { collect, type FileRange, requestFile } from './fileRequest'
import { NotStorable, type Playlists } from './videoFiles'

export interface StreamFile extends FileRange {
  isKey: boolean
  /** how far (in seconds) the video can play once this file and those before it are loaded */
  until: number
}

interface Playlist {
  address: string
  text: string
}

const KEY_LENGTH = 16
/** Keys are any 16 bytes. */
export const isKey = (start: string): boolean => start.length === KEY_LENGTH

const attribute = (line: string, name: string) => new RegExp(`[:,]${name}="([^"]*)"`).exec(line)?.[1]

async function readPlaylist(address: string, signal: AbortSignal): Promise<Playlist> {
  const answer = await requestFile({ address }, signal, (start) => start.includes('#EXTM3U'))
  return { address: answer.address, text: await (await collect(answer.chunks)).text() }
}

/** `bytes` is "length@start", or only the length of what follows the range before. */
function rangeOf(bytes: string, end = 0): { from: number; to: number } {
  const [length, from = end] = bytes.split('@').map(Number)
  return { from, to: from + length - 1 }
}

/** Adds the playlist's files to the list, each once, and replaces their addresses by their numbers. */
function numberFiles({ address: base, text }: Playlist, files: StreamFile[]): string {
  if (!text.includes('#EXT-X-ENDLIST')) throw new NotStorable('The stream has not ended.')
  if (/KEYFORMAT="(?!identity")/.test(text)) throw new NotStorable('The stream is protected.')
  const numbers = new Map(files.map(({ address, from }, number) => [`${address} ${from}`, number]))
  let until = 0
  let range: { from: number; to: number } | undefined
  let end = 0

  function numberOf(uri: string, file: Omit<StreamFile, 'address'>): string {
    const address = new URL(uri, base).href
    const id = `${address} ${file.from}`
    if (!numbers.has(id)) numbers.set(id, files.push({ address, ...file }) - 1)
    return `{${numbers.get(id)}}`
  }

  function rewrite(line: string): string | [] {
    if (!line.startsWith('#')) {
      const number = numberOf(line, { ...range, isKey: false, until })
      range = undefined
      return number
    }
    const [, tag, value = ''] = /^#(EXT[^:]*):?(.*)/.exec(line) ?? []
    if (tag === 'EXTINF') until += parseFloat(value) || 0
    if (tag === 'EXT-X-BYTERANGE') {
      range = rangeOf(value, end)
      end = range.to + 1
      return []
    }
    const uri = attribute(line, 'URI')
    // Comments may differ in each response.
    if (!uri) return tag ? line : []
    // Other tags with an address are for advertisements and previews.
    if (tag !== 'EXT-X-KEY' && tag !== 'EXT-X-MAP') return []
    const bytes = attribute(line, 'BYTERANGE')
    const number = numberOf(uri, { ...(bytes && rangeOf(bytes)), isKey: tag === 'EXT-X-KEY', until })
    return line.replace(/,BYTERANGE="[^"]*"/, '').replace(/URI="[^"]*"/, `URI="${number}"`)
  }

  const lines = text.split(/\s*\n\s*/).filter(Boolean)
  return lines.flatMap(rewrite).join('\n')
}

/** Lists the stream's files. If it has several qualities, it takes the first, as players do. */
export async function readStream(
  address: string,
  signal: AbortSignal,
): Promise<{ playlists: Playlists; files: StreamFile[] }> {
  const main = await readPlaylist(address, signal)
  const files: StreamFile[] = []
  const read = async (uri: string) =>
    numberFiles(await readPlaylist(new URL(uri, main.address).href, signal), files)
  const [, quality, uri] = /^(#EXT-X-STREAM-INF:.*)\s+^([^#\s].*)/m.exec(main.text) ?? []
  if (!quality) return { playlists: { picture: numberFiles(main, files) }, files }

  const picture = await read(uri.trim())
  const group = `GROUP-ID="${attribute(quality, 'AUDIO')}"`
  const sounds = (main.text.match(/^#EXT-X-MEDIA:.*TYPE=AUDIO.*/gm) ?? []).filter((one) =>
    one.includes(group),
  )
  const chosen = sounds.find((one) => one.includes('DEFAULT=YES')) ?? sounds[0]
  const soundUri = chosen && attribute(chosen, 'URI')
  if (!soundUri) return { playlists: { picture }, files }

  const sound = await read(soundUri)
  const both = ['#EXTM3U', chosen.trim().replace(/URI="[^"]*"/, 'URI="{sound}"'), quality.trim(), '{picture}']
  return { playlists: { picture, sound, both: both.join('\n') }, files }
}
