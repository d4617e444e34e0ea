/**
 * Downloads videos to the phone. Each has hundreds of MB, so it is written as it arrives, and a download that was
 * interrupted continues where it stopped.
 */
import { isIosApp } from './device'
import { collect, requestFile } from './fileRequest'
import { isMedia } from './isMedia'
import { isKey, readStream } from './storedStream'
import { canPlayStored, isPlaylist } from './video'
import {
  addFile,
  append,
  asWritten,
  beginStream,
  isComplete,
  NotStorable,
  note,
  nothing,
  removeVideoFile,
  type VideoFile,
} from './videoFiles'

export interface VideoProgress {
  /** from 0 to 1 */
  share: number
  /** in bytes; for streams an estimate */
  size: number
}

interface Download {
  id: string
  address: string
  known: VideoFile
  signal: AbortSignal
  tell: (progress: VideoProgress) => void
}

const PIECE = 768 * 1024
/** Rounds to two digits. Otherwise, the learner would see the estimate change all the time. */
const estimate = (bytes: number) => Number(bytes.toPrecision(2))

async function keepFile({ id, address, known, signal, tell }: Download): Promise<VideoFile> {
  const from = known.isStream ? 0 : known.loaded
  const { isRange, length, chunks } = await requestFile({ address, from }, signal, isMedia)
  if (known.isStream) await removeVideoFile(id)
  let file = isRange ? known : nothing
  file = { ...file, size: length && file.loaded + length }
  let waiting: BlobPart[] = []
  let arrived = 0

  async function writeArrived() {
    if (!arrived) return
    const piece = new Blob(waiting)
    waiting = []
    arrived = 0
    file = await append(id, file, piece)
  }

  try {
    for await (const chunk of chunks) {
      waiting.push(chunk)
      arrived += chunk.length
      const { loaded, size } = file
      tell({ share: size && (loaded + arrived) / size, size })
      if (arrived >= PIECE) await writeArrived()
    }
  } finally {
    await writeArrived()
  }
  return file
}

/** A stream has many small files. If the download was interrupted, the file that was loading starts again. */
async function keepStream({ id, address, known, signal, tell }: Download): Promise<VideoFile> {
  const { playlists, files } = await readStream(address, signal)
  let stream = await beginStream(id, known, playlists)
  const end = Math.max(...files.map(({ until }) => until))
  // Picture and sound take turns, so that the estimates fit from the start.
  const inOrder = files.map((file, number) => ({ ...file, number })).sort((a, b) => a.until - b.until)
  for (const file of inOrder.slice(stream.pieces)) {
    const { isRange, chunks } = await requestFile(file, signal, file.isKey ? isKey : isMedia)
    if (file.to && !isRange) throw new Error('The host sends only whole files.')
    stream = await addFile(id, stream, file.number, await collect(chunks))
    const share = file.until / end || 0
    tell({ share, size: share && estimate(stream.loaded / share) })
  }
  return stream
}

/** The addresses of what this device can play from its storage, the best one first */
function choose(addresses: string[], { loaded, isStream }: VideoFile): string[] {
  const files = addresses.filter((address) => !isPlaylist(address))
  const streams = canPlayStored() ? addresses.filter(isPlaylist) : []
  // To play a file, the iPhone app reads the whole rest of it into memory, and iOS may close the app for that.
  const prefersStreams = isIosApp() && (isStream || !loaded)
  return prefersStreams ? [...streams, ...files] : [...files, ...streams]
}

/**
 * Downloads a video from one of its addresses, continuing where an earlier attempt stopped. Resolves with its size once it
 * is complete.
 */
export async function keepVideo(
  id: string,
  addresses: string[],
  signal: AbortSignal,
  tell: (progress: VideoProgress) => void,
): Promise<number> {
  const known = await asWritten(id)
  if (isComplete(known)) {
    note(id, known)
    return known.size
  }
  // The user may have stopped the download while the app requested the video's address.
  signal.throwIfAborted()
  for (const address of choose(addresses, known)) {
    try {
      const keep = isPlaylist(address) ? keepStream : keepFile
      const file = await keep({ id, address, known, signal, tell })
      note(id, { ...file, size: file.loaded })
      return file.loaded
    } catch (error) {
      if (!(error instanceof NotStorable)) throw error
    }
  }
  throw new NotStorable()
}
