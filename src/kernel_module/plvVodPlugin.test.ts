// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { keepVideo, PhoneFull } from '@/phone/videoFiles'
import { plvVodPlugin } from './plvVodPlugin'

vi.mock('./api/getVideo', () => ({ getVideo: async ({ vid }: { vid: string }) => ({ src: [vid] }) }))
vi.mock(import('@/phone/videoFiles'), async (original) => ({ ...(await original()), keepVideo: vi.fn() }))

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

test('a full phone is told so, and loads nothing over and over again', async () => {
  vi.mocked(keepVideo).mockImplementation(async (_vid, _address, _signal, tell) => {
    tell({ loaded: 1, size: 2 })
    throw new PhoneFull()
  })
  plvVodPlugin.startDownloadVideo('first')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(states()).toEqual(['failed'])
  expect(keepVideo).toHaveBeenCalledOnce()
})
