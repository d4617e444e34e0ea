// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { keepVideo } from '@/phone/videoFiles'
import { plvVodPlugin } from './plvVodPlugin'

vi.mock('./api/getVideo', () => ({ getVideo: async ({ vid }: { vid: string }) => ({ src: [vid] }) }))
vi.mock('@/phone/videoFiles', () => ({ keepVideo: vi.fn() }))

const states = () => Object.values(plvVodPlugin.progressVid.value).map((progress) => progress?.downloadStatus)
const broken = () => Promise.reject(new TypeError('Failed to fetch'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(keepVideo).mockReset()
  plvVodPlugin.progressVid.value = {}
})

test('a download goes on by itself after the line broke, and the next one waits for it', async () => {
  vi.mocked(keepVideo).mockImplementationOnce(broken)
  plvVodPlugin.startDownloadVideo('first')
  plvVodPlugin.startDownloadVideo('second')
  await vi.advanceTimersByTimeAsync(500)
  expect(states()).toEqual(['downloading', 'wait'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(states()).toEqual(['finished', 'finished'])
})

test('one that is stopped while it waits for the line makes room; one that never comes is given up', async () => {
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
