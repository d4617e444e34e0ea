/**
 * Videos stored on the phone, by id. Each has hundreds of MB, so it is written in pieces as it arrives, and a download
 * that was interrupted continues where it stopped.
 */
import { isNative } from './device'
import { asBase64, disk } from './files'
import { isMedia, START } from './isMedia'
import { getStored, setStorage } from './storage'

interface VideoFile {
  /** in bytes; 0 until it is known */
  size: number
  loaded: number
  pieces: number
}

export interface VideoProgress {
  loaded: number
  size: number
}

declare module './storage' {
  interface Stored {
    videoFiles: Record<string, VideoFile | undefined>
  }
}

const KEY = 'videoFiles'
const FOLDER = 'videos'
const TYPE = 'video/mp4'
const PIECE = 768 * 1024
/** The download is aborted after this long (ms) without data. */
const LONGEST_PAUSE = 30_000

/** The phone has no room for the rest of a video. */
export class PhoneFull extends Error {}

const nothing: VideoFile = { size: 0, loaded: 0, pieces: 0 }
const readAll = () => getStored(KEY, {})
const note = (id: string, file?: VideoFile) => setStorage(KEY, { ...readAll(), [id]: file })

/** Storage in a browser can't append to a file, so each piece is a file of its own. */
const pathOf = (id: string, piece: number) =>
  isNative() ? `${FOLDER}/${id}.mp4` : `${FOLDER}/${id}/${piece}`

export const hasVideoFile = (id: string): boolean => !!readAll()[id]

/** If the app was closed or the phone was full, the file may be longer than noted. All of it is valid. */
async function asWritten(id: string): Promise<VideoFile> {
  const noted = readAll()[id]
  if (!noted || !isNative()) return noted ?? nothing
  const { files, saved: directory } = await disk()
  const { size } = await files.stat({ path: pathOf(id, 0), directory }).catch(() => nothing)
  return size ? { ...noted, loaded: size } : nothing
}

async function append(id: string, file: VideoFile, piece: Blob): Promise<VideoFile> {
  const { files, saved: directory } = await disk()
  const path = pathOf(id, file.pieces)
  try {
    if (!isNative()) await files.writeFile({ path, data: piece, directory, recursive: true })
    else if (file.pieces) await files.appendFile({ path, data: await asBase64(piece), directory })
    else await files.writeFile({ path, data: await asBase64(piece), directory, recursive: true })
  } catch (cause) {
    throw new PhoneFull('video not written', { cause })
  }
  const longer = { ...file, loaded: file.loaded + piece.size, pieces: file.pieces + 1 }
  note(id, longer)
  return longer
}

type Reader = ReadableStreamDefaultReader<Uint8Array<ArrayBuffer>>

/** Reads until there is enough to tell a video from text. */
async function readStart(reader: Reader): Promise<Uint8Array<ArrayBuffer>> {
  let start = new Blob()
  while (start.size < START) {
    const { value } = await reader.read()
    if (!value) break
    start = new Blob([start, value])
  }
  return new Uint8Array(await start.arrayBuffer())
}

/** Downloads a video, continuing where an earlier attempt stopped. Resolves once it is complete. */
export async function keepVideo(
  id: string,
  address: string,
  signal: AbortSignal,
  onProgress: (progress: VideoProgress) => void,
): Promise<void> {
  let file = await asWritten(id)
  if (file.size && file.loaded >= file.size) return void note(id, file)
  // The user may have stopped the download while the app requested the video's address.
  signal.throwIfAborted()
  const line = new AbortController()
  signal.addEventListener('abort', () => line.abort())
  const expect = () => setTimeout(() => line.abort('no data'), LONGEST_PAUSE)
  let pause = expect()
  let waiting: Uint8Array<ArrayBuffer>[] = []
  let arrived = 0

  async function write() {
    if (!arrived) return
    const piece = new Blob(waiting, { type: TYPE })
    waiting = []
    arrived = 0
    file = await append(id, file, piece)
  }

  try {
    const headers: HeadersInit = file.loaded ? { range: `bytes=${file.loaded}-` } : {}
    const answer = await fetch(address, { headers, signal: line.signal })
    if (!answer.ok || !answer.body) throw new Error(`${answer.status}`)
    const reader = answer.body.getReader()
    let piece: Uint8Array<ArrayBuffer> | undefined = await readStart(reader)
    // A host without support for ranges sends the whole file.
    if (answer.status !== 206) {
      if (!isMedia(new TextDecoder().decode(piece.subarray(0, START))))
        throw new Error('The response is not a video.')
      file = nothing
    }
    file = { ...file, size: file.loaded + Number(answer.headers.get('content-length')) }
    for (; piece; piece = (await reader.read()).value) {
      clearTimeout(pause)
      pause = expect()
      waiting.push(piece)
      arrived += piece.length
      onProgress({ loaded: file.loaded + arrived, size: file.size })
      if (arrived >= PIECE) await write()
    }
    await write()
    note(id, { ...file, size: file.loaded })
  } catch (error) {
    // Stop the rest of the response.
    line.abort()
    await write()
    throw error
  } finally {
    clearTimeout(pause)
  }
}

/** A URL for <video>; undefined until the video is complete. */
export async function videoFileAddress(id: string): Promise<string | undefined> {
  const file = readAll()[id]
  if (!file?.size || file.loaded < file.size) return undefined
  const { files, saved: directory } = await disk()
  if (isNative()) {
    const { Capacitor } = await import('@capacitor/core')
    return Capacitor.convertFileSrc((await files.getUri({ path: pathOf(id, 0), directory })).uri)
  }
  const pieces = await Promise.all(
    Array.from({ length: file.pieces }, (_, at) => files.readFile({ path: pathOf(id, at), directory })),
  )
  return URL.createObjectURL(
    new Blob(
      pieces.map(({ data }) => data as Blob),
      { type: TYPE },
    ),
  )
}

export async function removeVideoFile(id: string): Promise<void> {
  const file = readAll()[id]
  if (!file) return
  note(id)
  const { files, saved: directory } = await disk()
  const parts = isNative() ? 1 : file.pieces
  for (let at = 0; at < parts; at++) await files.deleteFile({ path: pathOf(id, at), directory })
}
