// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { fileName, previewImage, saveFile } from './files'
import { isBackTaken } from './pages/back'

/** A phone's storage behind the native bridge, which only takes Base64. */
const disk = vi.hoisted(() => new Map<string, Uint8Array[]>())
vi.mock('@capacitor/filesystem', () => {
  // `write` encodes each chunk by itself, so each can be decoded by itself and the bytes joined
  // later.
  const bytes = (data: unknown) => new Uint8Array(Buffer.from(data as string, 'base64'))
  return {
    Directory: { Data: 'DATA', Cache: 'CACHE' },
    Filesystem: {
      mkdir: async () => {},
      // A write starts a new list, as a real one replaces the file; an append needs the list to
      // exist.
      writeFile: async ({ path, data }: { path: string; data: string }) => disk.set(path, [bytes(data)]),
      appendFile: async ({ path, data }: { path: string; data: string }) => disk.get(path)!.push(bytes(data)),
    },
  }
})

beforeEach(() => vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => 'android' }))
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// Exactly 768 * 1024 bytes fit in the first write, with no append; 2,000,001 bytes take one write
// and two appends.
test.each([0, 10, 768 * 1024, 2_000_001])('a file of %i bytes is saved unchanged', async (size) => {
  const content = Uint8Array.from({ length: size }, (_, at) => (at * 31) % 256)
  vi.stubGlobal('fetch', async () => new Response(content))
  const path = await saveFile('blob:lesson', 'https://host/lessons/%E8%AE%B2%E4%B9%89.pdf?v=2')
  expect(fileName(path)).toBe('讲义.pdf')
  expect(Buffer.concat(disk.get(path)!).equals(content)).toBe(true)
})

test('two files with the same name are both kept, and downloading one again replaces it', async () => {
  // The content is the temporary path itself, which shows whose download a saved file holds.
  vi.stubGlobal('fetch', async (path: string) => new Response(path))
  const first = await saveFile('blob:1', 'https://host/1/a.pdf')
  // The MD5 of the address is part of the path, so equal names from different addresses don't
  // collide.
  expect(await saveFile('blob:2', 'https://host/2/a.pdf')).not.toBe(first)
  expect(await saveFile('blob:3', 'https://host/1/a.pdf')).toBe(first)
  expect(Buffer.concat(disk.get(first)!).toString()).toBe('blob:3')
})

test('one "back" closes a picture that was tapped twice before its viewer had loaded', async () => {
  // Both calls raise `previews` before either has loaded, so the first finds 2 instead of its own
  // 1 and opens no viewer.
  await Promise.all([previewImage(['/a.png']), previewImage(['/a.png'])])
  expect(isBackTaken(undefined)).toBe(true)
  await nextTick()
  expect(isBackTaken(undefined)).toBe(false)
})
