/** iPhones can't play what some Android phones record, so recordings are converted to mp3 before their upload. */
import { readFile } from './files'
import type { Speech } from './mp3Worker'
import type { Recording } from './sound'
import { within } from './timing'

const TYPE = 'audio/mpeg'
/** in Hz; enough for speech */
const RATE = 16_000
/** The decoded sound may lack this much (ms): a microphone needs a moment to start. */
const MISSING = 1000

/**
 * In ms. A computer encodes a minute in two seconds, a slow phone probably in eight, and the encoder may have to load
 * first.
 */
const longestWait = (duration: number) => 10_000 + duration / 4

/** Ready for the next recording. */
let loaded: Worker | undefined

/** Call this when a recording starts: at its end, the phone may be offline. */
export function loadEncoder(): Worker {
  if (loaded) return loaded
  loaded = new Worker(new URL('./mp3Worker.ts', import.meta.url), { type: 'module' })
  loaded.addEventListener('error', () => (loaded = undefined))
  return loaded
}

async function decode(file: Blob, duration: number): Promise<Speech> {
  const decoder = new OfflineAudioContext(1, 1, RATE)
  const sound = await decoder.decodeAudioData(await file.arrayBuffer())
  // Some browsers report no error if they can decode only the beginning.
  if (sound.duration * 1000 < duration - MISSING) throw new Error(`decoded only ${sound.duration} s`)
  const channels = Array.from({ length: sound.numberOfChannels }, (_, at) => sound.getChannelData(at))
  return { channels, rate: sound.sampleRate }
}

async function encode(worker: Worker, file: Blob, duration: number): Promise<Blob> {
  // Listen before decoding: a worker that can't load says so only once, at its start.
  const encoded = new Promise<BlobPart[]>((resolve, reject) => {
    worker.addEventListener('message', ({ data }) => resolve(data))
    worker.addEventListener('error', reject)
  })
  // Copied, not transferred: some browsers refuse to give their own buffers away.
  const sent = decode(file, duration).then((speech) => worker.postMessage(speech, []))
  const [parts] = await Promise.all([encoded, sent])
  return new Blob(parts, { type: TYPE })
}

/** Replaces a recording with an mp3. If that fails or takes too long, it returns the original recording. */
export async function asMp3(recording: Recording): Promise<Recording> {
  const { tempFilePath, duration } = recording
  let worker: Worker | undefined
  try {
    const file = await readFile(tempFilePath)
    if (file.type === TYPE) return recording
    worker = loadEncoder()
    loaded = undefined
    const mp3 = await within(longestWait(duration), encode(worker, file, duration))
    if (!mp3) throw new Error('encoding took too long')
    URL.revokeObjectURL(tempFilePath)
    return { tempFilePath: URL.createObjectURL(mp3), duration }
  } catch (error) {
    console.info('recording not converted to mp3', error)
    return recording
  } finally {
    worker?.terminate()
  }
}
