/** Encodes speech as mp3. On the main thread, a minute of it would stop the app for seconds. */
import { Mp3Encoder } from '@breezystack/lamejs'

export interface Speech {
  channels: Float32Array[]
  rate: number
}

const KBIT_PER_SECOND = 32

onmessage = ({ data: { channels, rate } }: MessageEvent<Speech>) => {
  const samples = Int16Array.from(channels[0], (_, at) => {
    const mixed = channels.reduce((sum, channel) => sum + channel[at], 0) / channels.length
    return Math.max(-1, Math.min(mixed, 1)) * 32767
  })
  const encoder = new Mp3Encoder(1, rate, KBIT_PER_SECOND)
  postMessage([encoder.encodeBuffer(samples), encoder.flush()])
}
