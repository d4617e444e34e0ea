/** Downloads of lessons' recordings, one after the other, and how far each is. They go on whatever page is open. */
import {
  hasVideoFile,
  keepVideo,
  PhoneFull,
  removeFalseFilm,
  removeVideoFile,
  type VideoProgress,
} from '@/phone/videoFiles'
import { showToast } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { isPlaylist } from '@/phone/video'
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

/** How often (ms) the learner hears of it. */
const INTERVAL = 500
/** One message has been read (ms), and the next may take its place. */
const TOAST_READ = 800
/** Before a download that broke goes on by itself (ms). When the last one has brought nothing, the learner is asked. */
const PAUSES = [1000, 5000, 15_000, 30_000]
const BROKEN = '下载中断，点击继续'

/** By the vendor's id of the video; entries outlive their files. */
const progressVid = persistent('progressVid', {})
const waiting: string[] = []
let running: { vid: string; control: AbortController; end: Promise<void> } | undefined

function change(vid: string, changes: Partial<DownloadProgress>) {
  // Another window of the browser may have written there since.
  const known = getStored('progressVid', {})
  const before = { downloadPercentage: '0.00', downloadStatus: 'wait', fileSize: 0, errMsg: '' } as const
  progressVid.value = { ...known, [vid]: { ...before, ...known[vid], ...changes } }
}

const isWanted = (vid: string) =>
  ['wait', 'downloading'].includes(progressVid.value[vid]?.downloadStatus ?? '')

// What was on its way when the app closed waits for the learner.
Object.keys(progressVid.value)
  .filter(isWanted)
  .forEach((vid) => change(vid, { downloadStatus: 'stopped' }))

Object.keys(progressVid.value).forEach(async (vid) => {
  if (await removeFalseFilm(vid))
    change(vid, { downloadStatus: 'failed', downloadPercentage: '0.00', fileSize: 0, errMsg: BROKEN })
})

/** Ends early when the line is back, or nobody waits any more. */
const pause = (length: number, signal: AbortSignal) =>
  new Promise((resolve) => {
    setTimeout(resolve, length)
    signal.addEventListener('abort', resolve)
    window.addEventListener('online', resolve, { once: true })
  })

async function bring(vid: string, signal: AbortSignal) {
  let attempts = 0
  let toldAt = 0
  function tell({ loaded, size }: VideoProgress) {
    attempts = 0
    if (Date.now() - toldAt < INTERVAL || signal.aborted) return
    toldAt = Date.now()
    change(vid, { downloadPercentage: (size ? (100 * loaded) / size : 0).toFixed(2), fileSize: size })
  }
  change(vid, { downloadStatus: 'downloading', errMsg: '' })
  while (!signal.aborted) {
    try {
      const { src } = await getVideo({ vid })
      const address = src.find((one) => !isPlaylist(one))
      if (!address) {
        const errMsg = src.length ? '本课不能下载，可在线观看' : '未获取视频源'
        return change(vid, { downloadStatus: 'failed', errMsg })
      }
      await keepVideo(vid, address, signal, tell)
      return change(vid, { downloadStatus: 'finished', downloadPercentage: '100.00' })
    } catch (error) {
      if (signal.aborted) return
      log.warn('download broke', error)
      if (error instanceof PhoneFull)
        return change(vid, { downloadStatus: 'failed', errMsg: '手机空间不足，清理后点击继续' })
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
  const end = bring(vid, control.signal).finally(() => {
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
  const end = running?.vid === vid ? running.end : undefined
  stopDownloadVideo(vid)
  await end
  await removeVideoFile(vid)
}

export const plvVodPlugin = { progressVid, addDownloader, startDownloadVideo, stopDownloadVideo, deleteVideo }
