/** Downloads recordings of lessons one after the other, also while other pages are open, and stores their progress. */
import { isNative } from '@/phone/device'
import { keepAwake } from '@/phone/keepAwake'
import { showToast } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { keepVideo, type VideoProgress } from '@/phone/videoDownload'
import { hasVideoFile, isVideoStored, NotStorable, PhoneFull, removeVideoFile } from '@/phone/videoFiles'
import { getVideo } from './api/getVideo'
import { persistent } from './store/persistent'
import { log } from './tools/log'

export interface DownloadProgress {
  /** "37.50" */
  downloadPercentage: string
  downloadStatus: 'wait' | 'downloading' | 'stopped' | 'failed' | 'finished'
  /** in bytes */
  fileSize: number
  errMsg: string
}

/** in milliseconds, between updates of the progress */
const INTERVAL = 500
/** in milliseconds; leaves time to read the first toast before the next one replaces it */
const TOAST_READ = 800
/** in milliseconds, before each retry. After the last one, the learner has to tap. */
const PAUSES = [1000, 5000, 15_000, 30_000]
const BROKEN = '下载中断，点击继续'

/** By the video service's id. Entries remain after their files were deleted. */
const progressVid = persistent('progressVid', {})
const waiting: string[] = []
let running: { vid: string; control: AbortController; end: Promise<void> } | undefined
/** Downloads wait for it. Otherwise, a lesson that is downloaded again would lose its first files. */
let deletion: Promise<unknown> = Promise.resolve()

function change(vid: string, changes: Partial<DownloadProgress>) {
  // Another browser window may have changed the stored value.
  const known = getStored('progressVid', {})
  const before = { downloadPercentage: '0.00', downloadStatus: 'wait', fileSize: 0, errMsg: '' } as const
  progressVid.value = { ...known, [vid]: { ...before, ...known[vid], ...changes } }
}

const isWanted = (vid: string) =>
  ['wait', 'downloading'].includes(progressVid.value[vid]?.downloadStatus ?? '')

// Downloads that were running when the app closed wait for the learner to continue them.
Object.keys(progressVid.value)
  .filter(isWanted)
  .forEach((vid) => change(vid, { downloadStatus: 'stopped' }))

/** A phone that was set up from a backup lists the downloads, but has no files: they can be downloaded again. */
async function findMissing() {
  for (const [vid, progress] of Object.entries(progressVid.value)) {
    if (progress?.downloadStatus !== 'finished' || (await isVideoStored(vid))) continue
    change(vid, { downloadStatus: 'stopped', downloadPercentage: '0.00' })
  }
}
findMissing().catch((error) => log.warn('downloads not checked', error))

/** Ends early once the phone is online or the download was stopped. */
const pause = (length: number, signal: AbortSignal) =>
  new Promise((resolve) => {
    setTimeout(resolve, length)
    signal.addEventListener('abort', resolve)
    window.addEventListener('online', resolve, { once: true })
  })

async function bring(vid: string, signal: AbortSignal) {
  let attempts = 0
  let toldAt = 0
  function tell({ share, size }: VideoProgress) {
    attempts = 0
    if (Date.now() - toldAt < INTERVAL || signal.aborted) return
    toldAt = Date.now()
    change(vid, { downloadPercentage: (100 * share).toFixed(2), fileSize: size })
  }
  change(vid, { downloadStatus: 'downloading', errMsg: '' })
  await deletion
  while (!signal.aborted) {
    try {
      const { src } = await getVideo({ vid })
      if (!src.length) return change(vid, { downloadStatus: 'failed', errMsg: '未获取视频源' })
      const fileSize = await keepVideo(vid, src, signal, tell)
      return change(vid, { downloadStatus: 'finished', downloadPercentage: '100.00', fileSize })
    } catch (error) {
      if (signal.aborted) return
      log.warn('download broke', error)
      if (error instanceof PhoneFull)
        return change(vid, { downloadStatus: 'failed', errMsg: '手机空间不足，清理后点击继续' })
      if (error instanceof NotStorable)
        return change(vid, { downloadStatus: 'failed', errMsg: '本课不能下载，可在线观看' })
      const length = PAUSES[attempts++]
      if (!length) return change(vid, { downloadStatus: 'failed', errMsg: BROKEN })
      await pause(length, signal)
    }
  }
}

function next() {
  const vid = running ? undefined : waiting.shift()
  if (!vid) return
  const control = new AbortController()
  // iPhones stop downloads when the screen turns off, Android phones some minutes later.
  const release = isNative() ? keepAwake() : undefined
  const end = bring(vid, control.signal).finally(() => {
    release?.()
    running = undefined
    next()
  })
  running = { vid, control, end }
}

function startDownloadVideo(vid: string) {
  const isRunning = running?.vid === vid && !running.control.signal.aborted
  if (isRunning || waiting.includes(vid)) return
  change(vid, { downloadStatus: 'wait' })
  waiting.push(vid)
  next()
}

function stopDownloadVideo(vid: string) {
  change(vid, { downloadStatus: 'stopped' })
  const place = waiting.indexOf(vid)
  if (place >= 0) waiting.splice(place, 1)
  if (running?.vid === vid) running.control.abort()
}

function addDownloader(vid: string) {
  if (hasVideoFile(vid)) return showToast({ title: '视频已存在下载列表', icon: 'none' })
  showToast({ title: '视频已加入下载列表', icon: 'none' })
  change(vid, { downloadPercentage: '0.00' })
  startDownloadVideo(vid)
  setTimeout(() => {
    if (isWanted(vid)) showToast({ title: '视频已自动下载', icon: 'none' })
  }, TOAST_READ)
}

async function deleteVideo(vid: string) {
  const end = running?.vid === vid ? running.end : Promise.resolve()
  stopDownloadVideo(vid)
  const removal = end.then(() => removeVideoFile(vid))
  deletion = Promise.allSettled([deletion, removal])
  await removal
}

export const plvVodPlugin = { progressVid, addDownloader, startDownloadVideo, stopDownloadVideo, deleteVideo }
