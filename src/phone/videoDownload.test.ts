/*
 * Runs `keepVideo` against a phone and a host that exist only in memory, to check that interrupted
 * downloads continue correctly and that wrong answers are never stored as video. The mocked file
 * functions write to the map `kept`, and `room` limits the size of each file there. `fetch` is
 * replaced before each test, and a test may replace its answers again. Most tests call `keepVideo`
 * several times in a row, and each call finds what the one before left behind.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { keepVideo } from './videoDownload'
import { PhoneFull } from './videoFiles'

vi.mock('./device', () => ({ isNative: () => true, isIosApp: () => false }))
// Vitest moves these mocks above the imports, so `files` and `add` may only be used inside
// functions that run later.
vi.mock('./files', () => ({
  disk: async () => ({ files }),
  asBase64: async (piece: Blob) => Buffer.from(await piece.arrayBuffer()).toString('base64'),
  write: async (path: string, content: Blob) => add(path, Buffer.from(await content.arrayBuffer())),
}))

/**
 * Must equal PIECE in videoDownload.ts, or the limits below no longer fall inside a piece.
 */
const PIECE = 768 * 1024
/** Two and a half pieces. Each byte depends on its position. */
const film = Uint8Array.from({ length: 2.5 * PIECE }, (_, at) => at % 251)

const inChunks = (bytes: Uint8Array) =>
  new ReadableStream({
    start(line) {
      for (let at = 0; at < bytes.length; at += 65_536) line.enqueue(bytes.subarray(at, at + 65_536))
      line.close()
    },
  })

/** The files on the phone, and how many bytes one may have until the phone is full. */
const kept = new Map<string, Buffer>()
/**
 * A test that lowers this sets it back to Infinity, because `beforeEach` doesn't.
 */
let room = Infinity

function add(path: string, content: Buffer) {
  // Keep the part that fits before failing, so that the next attempt finds a file that ends in the
  // middle of a piece.
  kept.set(path, content.subarray(0, room))
  if (content.length > room) throw new Error('ENOSPC')
}

function read(path: string) {
  const file = kept.get(path)
  if (!file) throw new Error('ENOENT')
  return file
}

interface Given {
  path: string
  data: string
  encoding?: 'utf8'
}
const files = {
  writeFile: async ({ path, data, encoding }: Given) => add(path, Buffer.from(data, encoding ?? 'base64')),
  // The limit applies to the whole file, not just to the added piece. Appending to a file that
  // doesn't exist fails.
  appendFile: async ({ path, data }: Given) =>
    add(path, Buffer.concat([read(path), Buffer.from(data, 'base64')])),
  readFile: async ({ path }: Given) => ({ data: read(path).toString() }),
  stat: async ({ path }: Given) => ({ size: read(path).length }),
  deleteFile: async ({ path }: Given) => kept.delete(path),
}

const keep = (signal = new AbortController().signal) =>
  keepVideo('lesson', ['https://school.test/lesson.mp4'], signal, () => {})
const storedFilm = () => kept.get('videos/lesson.mp4')

function serveFilm({ hasLength }: { hasLength: boolean }) {
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_address, init) => {
    // The first number in the header is the offset: "bytes=500-" gives 500, and no header gives 0.
    const from = Number(/\d+/.exec(new Headers(init?.headers).get('range') ?? '0'))
    // The length of the rest, not of the whole film: `keepFile` adds it to what is already loaded.
    const headers = hasLength ? { 'content-length': `${film.length - from}` } : undefined
    return new Response(inChunks(film.subarray(from)), { status: from ? 206 : 200, headers })
  })
}

beforeEach(() => {
  localStorage.clear()
  kept.clear()
  serveFilm({ hasLength: true })
})

test('a download that is stopped before it starts requests nothing', async () => {
  // `keepVideo` checks the signal before it tries the first address.
  await expect(keep(AbortSignal.abort())).rejects.toThrow()
  expect(fetch).not.toHaveBeenCalled()
})

test.each([true, false])(
  'a download continues after the phone was full in the middle of a piece (content-length: %s)',
  async (hasLength) => {
    serveFilm({ hasLength })
    // The loop assigns the shared `room`. The first limit falls inside the second piece, the other
    // inside the last half piece, which is written only after the chunks have ended.
    for (room of [1.3 * PIECE, 2.4 * PIECE]) await expect(keep()).rejects.toThrow(PhoneFull)
    room = Infinity
    await keep()
    // Comparing all bytes reveals a gap or an overlap where two attempts meet.
    expect(storedFilm()?.equals(film)).toBe(true)
  },
)

// The login page begins with a chunk that holds only a line break, so the first chunk alone
// doesn't show what the answer is.
test.each([
  ['a Wi-Fi login page', ['\n', '<!DOCTYPE html><title>登录</title>']],
  ['an error message', ['{"code":403,"msg":"链接已失效"}']],
])('%s in place of a video keeps what was downloaded before', async (_, pieces) => {
  room = 1.3 * PIECE
  await expect(keep()).rejects.toThrow(PhoneFull)
  room = Infinity
  const loaded = storedFilm()!.length
  const text = new ReadableStream({
    start(line) {
      for (const piece of pieces) line.enqueue(new TextEncoder().encode(piece))
      line.close()
    },
  })
  // Only the next request gets this text. Its status is 200, which for a real video would mean
  // starting again from the first byte, so the text must be refused before anything is written.
  vi.mocked(fetch).mockResolvedValueOnce(new Response(text))
  await expect(keep()).rejects.toThrow()
  expect(storedFilm()?.equals(film.subarray(0, loaded))).toBe(true)
  await keep()
  expect(storedFilm()?.equals(film)).toBe(true)
})

/** Encrypted files may have no zero byte. */
const encrypted = Uint8Array.from({ length: 400 }, (_, at) => 1 + (at % 255))
/**
 * 16 bytes, the length that `isKey` demands.
 */
const key = new TextEncoder().encode('0123456789abcdef')

/** A stream of two segments and a key. `answers` replaces responses. */
function serveStream(length: number, answers: Record<string, string> = {}) {
  const playlist = [
    '#EXTM3U',
    '#EXT-X-KEY:METHOD=AES-128,URI="key"',
    `#EXTINF:${length},`,
    'a.ts',
    `#EXTINF:${length},`,
    'b.ts',
    '#EXT-X-ENDLIST',
  ].join('\n')
  // `answers` comes last, so its entries win over the usual contents.
  const contents = { 'lesson.m3u8': playlist, key, 'a.ts': encrypted, 'b.ts': encrypted, ...answers }
  const requests: string[] = []
  vi.mocked(fetch).mockImplementation(async (address) => {
    const name = String(address).split('/').at(-1) as keyof typeof contents
    requests.push(name)
    return new Response(contents[name])
  })
  // The list is still empty here and fills up while the download runs.
  return requests
}
const keepStream = () =>
  keepVideo('lesson', ['https://school.test/lesson.m3u8'], new AbortController().signal, () => {})

test('an encrypted stream is stored; an error message in place of its files is not', async () => {
  // Without it, `canPlayStored` is false and `keepVideo` would give up without requesting the
  // stream.
  vi.stubGlobal('MediaSource', {})
  const message = '{"code":403,"msg":"链接已失效"}'
  // The key is the first file to be loaded and b.ts the last, so the error comes once at each end.
  for (const name of ['key', 'b.ts']) {
    serveStream(4, { [name]: message })
    await expect(keepStream()).rejects.toThrow()
  }
  serveStream(4)
  // 16 bytes for the key and 400 for each segment.
  expect(await keepStream()).toBe(816)
  expect([...kept.values()].map(({ length }) => length)).toEqual([expect.any(Number), 16, 400, 400])
})

test('a stream continues with the file that was missing, unless the recording has changed', async () => {
  vi.stubGlobal('MediaSource', {})
  serveStream(4, { 'b.ts': 'gone' })
  await expect(keepStream()).rejects.toThrow()
  const same = serveStream(4, { 'b.ts': 'gone' })
  await expect(keepStream()).rejects.toThrow()
  // The key and a.ts were stored by the first attempt. The playlist is read again each time, to
  // compare it with the stored one.
  expect(same).toEqual(['lesson.m3u8', 'b.ts'])
  // Longer segments change the playlist's text, so the files stored before no longer count and all
  // are requested again.
  const changed = serveStream(5)
  await keepStream()
  expect(changed).toEqual(['lesson.m3u8', 'key', 'a.ts', 'b.ts'])
})
