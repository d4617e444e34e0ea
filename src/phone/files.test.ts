// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { fileName, previewImage, saveFile } from './files'
import { isBackTaken } from './pages/back'

/** A phone's disk behind the native bridge, which takes Base64 texts only. */
const disk = vi.hoisted(() => new Map<string, Uint8Array[]>())
vi.mock('@capacitor/filesystem', () => {
  const bytes = (data: unknown) => new Uint8Array(Buffer.from(data as string, 'base64'))
  return {
    Directory: { Data: 'DATA', Cache: 'CACHE' },
    Filesystem: {
      mkdir: async () => {},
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

test.each([0, 10, 768 * 1024, 2_000_001])('a file of %i bytes reaches the disk as it is', async (size) => {
  const content = Uint8Array.from({ length: size }, (_, at) => (at * 31) % 256)
  vi.stubGlobal('fetch', async () => new Response(content))
  const path = await saveFile('blob:lesson', 'https://host/lessons/%E8%AE%B2%E4%B9%89.pdf?v=2')
  expect(fileName(path)).toBe('讲义.pdf')
  expect(Buffer.concat(disk.get(path)!).equals(content)).toBe(true)
})

test('two files of one name are two files, one that is fetched again stays one', async () => {
  vi.stubGlobal('fetch', async (path: string) => new Response(path))
  const first = await saveFile('blob:1', 'https://host/1/a.pdf')
  expect(await saveFile('blob:2', 'https://host/2/a.pdf')).not.toBe(first)
  expect(await saveFile('blob:3', 'https://host/1/a.pdf')).toBe(first)
  expect(Buffer.concat(disk.get(first)!).toString()).toBe('blob:3')
})

test('a picture that was tapped twice before its viewer came is closed by one "back"', async () => {
  await Promise.all([previewImage(['/a.png']), previewImage(['/a.png'])])
  expect(isBackTaken(undefined)).toBe(true)
  await nextTick()
  expect(isBackTaken(undefined)).toBe(false)
})
