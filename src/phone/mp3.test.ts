/*
 * Checks that a recording comes back as an mp3, or unchanged if any step of the conversion fails
 * or takes too long. A fake `Worker` passes each message to `work`, and a fake audio context
 * returns whatever `decodeAudioData` is set to, so each test arranges its outcome by replacing one
 * of them. Both are set to succeed again before every test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { asMp3, loadEncoder } from './mp3'

const decodeAudioData = vi.fn()
/** What the worker does with a recording. */
let work = (_worker: Encoder) => {}

class Encoder extends EventTarget {
  terminate = vi.fn()
  postMessage = () => work(this)
}

/**
 * The 4 s match the recording's 4000 ms. Up to 1000 ms may be missing, so a sound of 2.5 s counts
 * as cut off.
 */
const soundOf = (duration: number) => ({
  duration,
  sampleRate: 16_000,
  numberOfChannels: 1,
  getChannelData: () => new Float32Array(),
})
const fail = (worker: EventTarget) => worker.dispatchEvent(new Event('error'))
const succeed = (worker: Encoder) => worker.dispatchEvent(new MessageEvent('message', { data: ['mp3'] }))

/** Offline, a worker reports an error at once, and then ignores all messages. */
class MissingEncoder extends Encoder {
  constructor() {
    super()
    // The microtask runs after the code that created the worker has attached its listeners, but
    // before decoding ends. Listening any later would miss this error.
    queueMicrotask(() => fail(this))
  }
  override postMessage = () => {}
}

beforeEach(() => {
  vi.stubGlobal('Worker', Encoder)
  vi.stubGlobal(
    'OfflineAudioContext',
    class {
      decodeAudioData = decodeAudioData
    },
  )
  decodeAudioData.mockResolvedValue(soundOf(4))
  work = succeed
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const record = () => ({
  tempFilePath: URL.createObjectURL(new Blob(['webm'], { type: 'audio/webm' })),
  duration: 4000,
})
const textOf = async (path: string) => (await fetch(path)).text()

it.each([
  ['the browser allows no worker', () => vi.stubGlobal('Worker', undefined)],
  ["the encoder doesn't load", () => vi.stubGlobal('Worker', MissingEncoder)],
  ['the encoder fails', () => (work = fail)],
  ["the browser can't decode it", () => decodeAudioData.mockRejectedValue(new Error('EncodingError'))],
  ['the browser decodes only a part of it', () => decodeAudioData.mockResolvedValue(soundOf(2.5))],
])(
  'keeps the original recording at once if %s',
  async (_, arrange) => {
    arrange()
    const recording = record()
    // It has to be the same object, and its URL must still be readable, so it can't have been
    // revoked.
    expect(await asMp3(recording)).toBe(recording)
    expect(await textOf(recording.tempFilePath)).toBe('webm')
  },
  5000,
)

it('stops an encoder that takes too long, and keeps the original recording', async () => {
  // This `work` only hands over the worker and never answers. Waiting for it ensures that encoding
  // has begun before the clock moves.
  const started = new Promise<Encoder>((resolve) => (work = resolve))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const recording = record()
  const result = asMp3(recording)
  const worker = await started
  // For 4000 ms the limit is 10,000 + 4000 / 4 = 11,000 ms, so 12,000 is just past it.
  await vi.advanceTimersByTimeAsync(12_000)
  expect(await result).toBe(recording)
  expect(worker.terminate).toHaveBeenCalledOnce()
})

it('converts a recording once, even if its upload fails', async () => {
  const mp3 = await asMp3(record())
  expect(await textOf(mp3.tempFilePath)).toBe('mp3')
  // The result already has the mp3 type, so a second attempt returns it as it is.
  expect(await asMp3(mp3)).toBe(mp3)
})

it('loads the encoder again if it failed to load when the recording started', async () => {
  const early = loadEncoder()
  // The error makes `loadEncoder` forget this worker. `work` ignores it as well, so the test
  // passes only if `asMp3` creates a new one.
  fail(early)
  work = (worker) => worker !== (early as object) && succeed(worker)
  expect(await textOf((await asMp3(record())).tempFilePath)).toBe('mp3')
})
