/**
 * Videos stored on the phone, by id: whole files, and streams, which have many small ones. `videoDownload.ts` writes
 * them.
 */
import type { Encoding } from '@capacitor/filesystem'
import { isNative } from './device'
import { asBase64, disk, write } from './files'
import { getStored, setStorage } from './storage'
import { STORED_STREAM } from './video'

export interface VideoFile {
  /** in bytes; 0 until it is known, for streams until the end */
  size: number
  loaded: number
  /** for streams: how many of their files are complete */
  pieces: number
  isStream?: boolean
}

declare module './storage' {
  interface Stored {
    videoFiles: Record<string, VideoFile | undefined>
  }
}

const KEY = 'videoFiles'
const FOLDER = 'videos'
const TYPE = 'video/mp4'
const TEXT = 'utf8' as Encoding

/**
 * A stream's playlists, by name. They have placeholders instead of URLs: "{2}" for file 2, "{sound}" for the playlist "sound".
 * The player opens the last playlist.
 */
export type Playlists = Record<string, string>

/** The phone has no room for the rest of a video. */
export class PhoneFull extends Error {}
/** The video is protected or still live, or this device can't play it from its storage. */
export class NotStorable extends Error {}

export const nothing: VideoFile = { size: 0, loaded: 0, pieces: 0 }
const readAll = () => getStored(KEY, {})
export const note = (id: string, file?: VideoFile) => setStorage(KEY, { ...readAll(), [id]: file })
export const isComplete = ({ size, loaded }: VideoFile) => size > 0 && loaded >= size

const folderOf = (id: string) => `${FOLDER}/${id}`
const playlistsOf = (id: string) => `${folderOf(id)}/playlists`
/**
 * Storage in a browser can't append to a file, so each piece is a file of its own. The files of a stream have no ending:
 * an iPhone's app sends files such as ".mp4" without an HTTP status, which the stream player takes for an error.
 */
const pathOf = (id: string, piece: number, isStream = false) =>
  isNative() && !isStream ? `${folderOf(id)}.mp4` : `${folderOf(id)}/${piece}`

/** Earlier versions of the iPhone app stored videos where iCloud backs them up. */
async function moveOldFiles(): Promise<void> {
  const { files, saved, videos } = await disk()
  if (saved === videos) return
  const old = await files.readdir({ path: FOLDER, directory: saved }).catch(() => ({ files: [] }))
  if (!old.files.length) return
  await files.mkdir({ path: FOLDER, directory: videos, recursive: true }).catch(() => {})
  for (const { name } of old.files) {
    const path = `${FOLDER}/${name}`
    await files.rename({ from: path, to: path, directory: saved, toDirectory: videos }).catch(() => {})
  }
}
let moved: Promise<void> | undefined

async function videoDisk() {
  const { files, videos: directory } = await disk()
  await (moved ??= moveOldFiles())
  return { files, directory }
}

export const hasVideoFile = (id: string): boolean => !!readAll()[id]

/**
 * If the app was closed or the phone was full, the file may be longer than noted. All of it is valid. On a phone that was
 * set up from a backup, it may be missing.
 */
export async function asWritten(id: string): Promise<VideoFile> {
  const noted = readAll()[id]
  if (!noted || !isNative()) return noted ?? nothing
  const { files, directory } = await videoDisk()
  const path = noted.isStream ? playlistsOf(id) : pathOf(id, 0)
  const { size } = await files.stat({ path, directory }).catch(() => nothing)
  if (!size) return nothing
  return noted.isStream ? noted : { ...noted, loaded: size }
}

export const isVideoStored = async (id: string): Promise<boolean> => isComplete(await asWritten(id))

async function untilWritten(writing: Promise<unknown>): Promise<void> {
  try {
    await writing
  } catch (cause) {
    throw new PhoneFull('video not written', { cause })
  }
}

function noteMore(id: string, file: VideoFile, added: Blob): VideoFile {
  const longer = { ...file, loaded: file.loaded + added.size, pieces: file.pieces + 1 }
  note(id, longer)
  return longer
}

/** Adds a piece to a whole file. */
export async function append(id: string, file: VideoFile, piece: Blob): Promise<VideoFile> {
  const { files, directory } = await videoDisk()
  const path = pathOf(id, file.pieces)
  if (isNative() && file.pieces)
    await untilWritten(files.appendFile({ path, data: await asBase64(piece), directory }))
  else await untilWritten(write(path, piece, 'videos'))
  return noteMore(id, file, piece)
}

/** Adds a file to a stream. */
export async function addFile(
  id: string,
  stream: VideoFile,
  number: number,
  content: Blob,
): Promise<VideoFile> {
  await untilWritten(write(pathOf(id, number, true), content, 'videos'))
  return noteMore(id, stream, content)
}

async function readPlaylists(id: string): Promise<string> {
  const { files, directory } = await videoDisk()
  return (await files.readFile({ path: playlistsOf(id), directory, encoding: TEXT })).data as string
}

/** Continues a stream if it is still the same; otherwise, it begins anew. */
export async function beginStream(id: string, known: VideoFile, playlists: Playlists): Promise<VideoFile> {
  const data = JSON.stringify(playlists)
  // A browser without room has dropped the playlists, too.
  if (known.isStream && data === (await readPlaylists(id).catch(() => ''))) return known
  await removeVideoFile(id)
  const { files, directory } = await videoDisk()
  await untilWritten(
    files.writeFile({ path: playlistsOf(id), data, directory, encoding: TEXT, recursive: true }),
  )
  const begun = { ...nothing, isStream: true }
  note(id, begun)
  return begun
}

/** The URL of a whole file, or those of a stream's files */
async function addressesOf(id: string, { pieces, isStream }: VideoFile): Promise<string[]> {
  const { files, directory } = await videoDisk()
  const numbers = Array.from({ length: pieces }, (_, at) => at)
  if (isNative()) {
    const { Capacitor } = await import('@capacitor/core')
    const { uri } = await files.getUri({ path: pathOf(id, 0, isStream), directory })
    const first = Capacitor.convertFileSrc(uri)
    return isStream ? numbers.map((number) => first.replace(/0$/, `${number}`)) : [first]
  }
  const found = await Promise.all(
    numbers.map((number) => files.readFile({ path: pathOf(id, number), directory })),
  )
  const contents = found.map(({ data }) => data as Blob)
  const wanted = isStream ? contents : [new Blob(contents, { type: TYPE })]
  return wanted.map((content) => URL.createObjectURL(content))
}

/** Returns URLs for the stored playlists, with the files' URLs in them. */
function openPlaylists(playlists: Playlists, fileAddresses: readonly string[]): string[] {
  const addresses: Record<string, string> = Object.fromEntries(fileAddresses.entries())
  for (const [name, text] of Object.entries(playlists)) {
    const filled = text.replace(/\{(\w+)\}/g, (whole, key: string) => addresses[key] ?? whole)
    addresses[name] = URL.createObjectURL(new Blob([filled]))
  }
  return Object.keys(playlists).map((name) => addresses[name])
}

/** What `playAddress` needs to play the video; undefined until it is complete. `release` frees its memory. */
export async function openVideoFile(
  id: string,
): Promise<{ address: string; release: () => void } | undefined> {
  const file = await asWritten(id)
  if (!isComplete(file)) return undefined
  const addresses = await addressesOf(id, file)
  if (file.isStream) addresses.push(...openPlaylists(JSON.parse(await readPlaylists(id)), addresses))
  return {
    address: `${addresses.at(-1)}${file.isStream ? STORED_STREAM : ''}`,
    release: () => addresses.forEach((address) => URL.revokeObjectURL(address)),
  }
}

export async function removeVideoFile(id: string): Promise<void> {
  const file = readAll()[id]
  if (!file) return
  note(id)
  const { files, directory } = await videoDisk()
  const isFolder = !isNative() || file.isStream
  const path = isFolder ? folderOf(id) : pathOf(id, 0)
  const isThere = await files.stat({ path, directory }).catch(() => undefined)
  if (!isThere) return
  if (isFolder) await files.rmdir({ path, directory, recursive: true })
  else await files.deleteFile({ path, directory })
}
