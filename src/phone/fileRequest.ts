import { START } from './isMedia'

/** A file, or the bytes of it from `from` to `to` */
export interface FileRange {
  address: string
  from?: number
  to?: number
}

/** The download is aborted after this long (ms) without data. */
const LONGEST_PAUSE = 30_000

const asText = (bytes: Uint8Array) => new TextDecoder('latin1').decode(bytes)

/**
 * Requests a file that is too large to wait for. Its content arrives in `chunks`. Throws if `isWanted` refuses the first
 * bytes, because many hosts send an error message or a login page in place of a file.
 */
export async function requestFile(
  { address, from = 0, to }: FileRange,
  signal: AbortSignal,
  isWanted: (start: string) => boolean,
) {
  signal.throwIfAborted()
  const line = new AbortController()
  signal.addEventListener('abort', () => line.abort(), { signal: line.signal })

  async function inTime<Result>(step: Promise<Result>): Promise<Result> {
    const timer = setTimeout(() => line.abort('no data'), LONGEST_PAUSE)
    return step.finally(() => clearTimeout(timer))
  }

  try {
    const headers: HeadersInit = from || to ? { range: `bytes=${from}-${to ?? ''}` } : {}
    const answer = await inTime(fetch(address, { headers, signal: line.signal }))
    if (!answer.ok || !answer.body) throw new Error(`${answer.status}`)
    const reader = answer.body.getReader()
    const read = async () => (await inTime(reader.read())).value

    let start = new Blob()
    while (start.size < START) {
      const chunk = await read()
      if (!chunk) break
      start = new Blob([start, chunk])
    }
    const first = new Uint8Array(await start.arrayBuffer())
    /** Hosts without support for ranges send the whole file. */
    const isRange = answer.status === 206
    if (!isRange && !isWanted(asText(first.subarray(0, START))))
      throw new Error('The response is another file.')

    async function* readAll() {
      try {
        for (let chunk: typeof first | undefined = first; chunk; chunk = await read()) yield chunk
      } finally {
        // Stop the rest of the response.
        line.abort()
      }
    }
    const length = Number(answer.headers.get('content-length'))
    return { address: answer.url || address, isRange, length, chunks: readAll() }
  } catch (error) {
    line.abort()
    throw error
  }
}

/** The whole content of a small file */
export async function collect(chunks: AsyncIterable<BlobPart>): Promise<Blob> {
  const all: BlobPart[] = []
  for await (const chunk of chunks) all.push(chunk)
  return new Blob(all)
}
