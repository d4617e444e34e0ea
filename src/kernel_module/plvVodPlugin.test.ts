// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { keepVideo, PhoneFull } from '@/phone/videoFiles'
import { plvVodPlugin } from './plvVodPlugin'

/** A test video's id is the list of its URLs. */
vi.mock('./api/getVideo', () => ({
  getVideo: async ({ vid }: { vid: string }) => ({ src: vid.split(' ') }),
}))
vi.mock(import('@/phone/videoFiles'), async (original) => ({ ...(await original()), keepVideo: vi.fn() }))

const states = () => Object.values(plvVodPlugin.progressVid.value).map((progress) => progress?.downloadStatus)
const broken = () => Promise.reject(new TypeError('Failed to fetch'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(keepVideo).mockReset()
  plvVodPlugin.progressVid.value = {}
})

test('an interrupted download continues by itself, and the next one waits for it', async () => {
  vi.mocked(keepVideo).mockImplementationOnce(broken)
  plvVodPlugin.startDownloadVideo('first')
  plvVodPlugin.startDownloadVideo('second')
  await vi.advanceTimersByTimeAsync(500)
  expect(states()).toEqual(['downloading', 'wait'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(states()).toEqual(['finished', 'finished'])
})

test('stopping an interrupted download starts the next one; it fails after several attempts', async () => {
  vi.mocked(keepVideo).mockImplementation(broken)
  plvVodPlugin.startDownloadVideo('first')
  plvVodPlugin.startDownloadVideo('second')
  await vi.advanceTimersByTimeAsync(500)
  plvVodPlugin.stopDownloadVideo('first')
  await vi.advanceTimersByTimeAsync(0)
  expect(states()).toEqual(['stopped', 'downloading'])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(states()).toEqual(['stopped', 'failed'])
})

test('a full phone ends the download at once, without retries', async () => {
  vi.mocked(keepVideo).mockImplementation(async (_vid, _address, _signal, tell) => {
    tell({ loaded: 1, size: 2 })
    throw new PhoneFull()
  })
  plvVodPlugin.startDownloadVideo('first')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(states()).toEqual(['failed'])
  expect(keepVideo).toHaveBeenCalledOnce()
})

test("of a lesson's URLs, it downloads the one that is a whole file", async () => {
  plvVodPlugin.startDownloadVideo('stream.m3u8?sign=1 film.mp4')
  await vi.advanceTimersByTimeAsync(0)
  expect(vi.mocked(keepVideo).mock.calls.map(([, address]) => address)).toEqual(['film.mp4'])
})
