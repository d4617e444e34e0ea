// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { keepVideo } from '@/phone/videoDownload'
import { NotStorable, PhoneFull, removeVideoFile } from '@/phone/videoFiles'
import { plvVodPlugin } from './plvVodPlugin'

/** A test video's id is the list of its URLs. */
vi.mock('./api/getVideo', () => ({
  getVideo: async ({ vid }: { vid: string }) => ({ src: vid.split(' ') }),
}))
// Without an implementation it returns `undefined`, which the plugin awaits like a completed
// download, so a test sets up only the failures.
vi.mock('@/phone/videoDownload', () => ({ keepVideo: vi.fn<typeof keepVideo>() }))
// The other exports stay real, because the plugin recognises `PhoneFull` and `NotStorable` with
// `instanceof`.
vi.mock('@/phone/videoFiles', async (load) => ({
  ...(await load<object>()),
  removeVideoFile: vi.fn<typeof removeVideoFile>(),
}))

const states = () => Object.values(plvVodPlugin.progressVid.value).map((progress) => progress?.downloadStatus)
const broken = () => Promise.reject(new TypeError('Failed to fetch'))

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(keepVideo).mockReset()
  // The plugin's state lives in its module and outlasts a test; old entries would appear in
  // `states()`.
  plvVodPlugin.progressVid.value = {}
})

test('an interrupted download continues by itself, and the next one waits for it', async () => {
  vi.mocked(keepVideo).mockImplementationOnce(broken)
  plvVodPlugin.startDownloadVideo('first')
  plvVodPlugin.startDownloadVideo('second')
  // Still within the first pause of 1000 ms: the broken download keeps its place, so the second
  // can't start.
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
  // The abort ends the pause without a timer, so flushing the promises is enough for the second
  // download to start.
  await vi.advanceTimersByTimeAsync(0)
  expect(states()).toEqual(['stopped', 'downloading'])
  // The pauses add up to 1 + 5 + 15 + 30 = 51 seconds, so the fifth and last attempt falls within
  // this minute.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(states()).toEqual(['stopped', 'failed'])
})

test('a download that is deleted and started again waits until its old files are gone', async () => {
  vi.mocked(removeVideoFile).mockReturnValue(new Promise((resolve) => setTimeout(resolve, 5000)))
  // Not awaited: the call sets the plugin's `deletion` synchronously, so the start on the next
  // line already has to wait for it.
  void plvVodPlugin.deleteVideo('first')
  plvVodPlugin.startDownloadVideo('first')
  await vi.advanceTimersByTimeAsync(4900)
  expect(keepVideo).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(states()).toEqual(['finished'])
})

test.each([
  ['手机空间不足，清理后点击继续', PhoneFull],
  ['本课不能下载，可在线观看', NotStorable],
])('"%s" ends the download at once, without retries', async (errMsg, Reason) => {
  vi.mocked(keepVideo).mockImplementation(async (_vid, _addresses, _signal, tell) => {
    tell({ share: 0.5, size: 2 })
    throw new Reason()
  })
  plvVodPlugin.startDownloadVideo('first')
  // Long enough for all retries, so a single call proves that there were none.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(plvVodPlugin.progressVid.value.first).toMatchObject({ downloadStatus: 'failed', errMsg })
  expect(keepVideo).toHaveBeenCalledOnce()
})
