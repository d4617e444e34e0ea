/**
 * Computes a sine tone and puts a 44-byte WAV header before it. Each mono sample is one byte, so
 * the sample count is also the data length.
 */
const RATE = 8000
const PITCH = 440

/** A quiet tone of `duration` ms, as an 8-bit WAV file. */
export function madeSound(duration: number): Blob {
  // Silence is 128 in unsigned 8-bit sound, and the tone stays between 104 and 152. For 1500 ms
  // this makes 12000 samples.
  const samples = Uint8Array.from(
    { length: Math.round((duration * RATE) / 1000) },
    (_, at) => 128 + 24 * Math.sin((2 * Math.PI * PITCH * at) / RATE),
  )
  const head = new DataView(new ArrayBuffer(44))
  const write = (at: number, text: string) =>
    [...text].forEach((sign, index) => head.setUint8(at + index, sign.charCodeAt(0)))
  write(0, 'RIFF')
  head.setUint32(4, 36 + samples.length, true)
  write(8, 'WAVEfmt ')
  head.setUint32(16, 16, true)
  head.setUint16(20, 1, true)
  head.setUint16(22, 1, true)
  head.setUint32(24, RATE, true)
  head.setUint32(28, RATE, true)
  head.setUint16(32, 1, true)
  head.setUint16(34, 8, true)
  write(36, 'data')
  head.setUint32(40, samples.length, true)
  return new Blob([head, samples], { type: 'audio/wav' })
}
