/*
 * Runs whole downloads against a simulated server and a phone disk held in memory. `fetch` serves
 * `film` from the requested byte on, the disk collects what is written in `kept`, and `room`
 * limits how much fits. The tests interrupt a download, start it again and compare `kept` with
 * `film` byte by byte, so a gap or a repeated part at the seam is noticed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { keepVideo, PhoneFull } from './videoFiles'

vi.mock('./device', () => ({ isNative: () => true }))
vi.mock('./files', () => ({
  disk: async () => ({ files }),
  asBase64: async (piece: Blob) => Buffer.from(await piece.arrayBuffer()).toString('base64'),
}))

const PIECE = 768 * 1024
/** Two and a half pieces. Each byte depends on its position. */
const film = Uint8Array.from({ length: 2.5 * PIECE }, (_, at) => at % 251)

const inChunks = (bytes: Uint8Array) =>
  new ReadableStream({
    start(line) {
      // Twelve of these chunks make up one piece.
      for (let at = 0; at < bytes.length; at += 65_536) line.enqueue(bytes.subarray(at, at + 65_536))
      line.close()
    },
  })

/** The file on the phone, and how many bytes there is room for. */
let kept = Buffer.alloc(0)
let room = Infinity

function add({ data }: { data: string }) {
  kept = Buffer.concat([kept, Buffer.from(data, 'base64')])
  if (kept.length <= room) return
  // A full disk keeps the part that fits: with room for 1.3 pieces, the second piece is cut after
  // 0.3, at byte 1,022,361.
  kept = kept.subarray(0, room)
  throw new Error('ENOSPC')
}
const files = {
  async writeFile(piece: { data: string }) {
    kept = Buffer.alloc(0)
    add(piece)
  },
  async appendFile(piece: { data: string }) {
    add(piece)
  },
  stat: async () => ({ size: kept.length }),
}

const keep = (signal = new AbortController().signal) =>
  keepVideo('lesson', 'https://school.test/lesson.mp4', signal, () => {})

beforeEach(() => {
  localStorage.clear()
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (_address, init) => {
    // "bytes=1022361-" gives 1022361, and the reply holds only the remaining 943,719 bytes with
    // status 206. Without the header, it is the whole film with status 200.
    const from = Number(/\d+/.exec(new Headers(init?.headers).get('range') ?? '0'))
    const headers = { 'content-length': `${film.length - from}` }
    return new Response(inChunks(film.subarray(from)), {
      status: from ? 206 : 200,
      headers,
    })
  })
})

test('a download that is stopped before it starts requests nothing', async () => {
  await expect(keep(AbortSignal.abort())).rejects.toThrow()
  expect(fetch).not.toHaveBeenCalled()
})

test('a download continues after the phone was full in the middle of a piece', async () => {
  room = 1.3 * PIECE
  await expect(keep()).rejects.toThrow(PhoneFull)
  room = Infinity
  await keep()
  expect(kept.equals(film)).toBe(true)
})

// Both replies have status 200 and no video type. The login page begins with a chunk that is only
// a line break, so its first chunk doesn't reveal it.
test.each([
  ['a Wi-Fi login page', ['\n', '<!DOCTYPE html><title>登录</title>']],
  ['an error message', ['{"code":403,"msg":"链接已失效"}']],
])('%s in place of a video keeps what was downloaded before', async (_, pieces) => {
  room = 1.3 * PIECE
  await expect(keep()).rejects.toThrow(PhoneFull)
  room = Infinity
  const loaded = kept.length
  const text = new ReadableStream({
    start(line) {
      for (const piece of pieces) line.enqueue(new TextEncoder().encode(piece))
      line.close()
    },
  })
  vi.mocked(fetch).mockResolvedValueOnce(new Response(text))
  await expect(keep()).rejects.toThrow()
  expect(kept.equals(film.subarray(0, loaded))).toBe(true)
  await keep()
  expect(kept.equals(film)).toBe(true)
})
