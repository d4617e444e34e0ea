import type { HlsConfig } from 'hls.js'

export interface PlayOptions {
  /** seconds to begin at */
  startAt?: number
  /** the stream's player has given up; what the browser plays itself reports an "error" event */
  failed?: () => void
}

export const isPlaylist = (address: string) => /\.m3u8($|\?)/i.test(address)

/** An iPhone lets nobody but itself play streams, and does it well. */
const playsStreamsItself = () => !('MediaSource' in window)
/** Its light build never asks for sound that comes apart from the picture. */
const fetchPlayer = () => import('hls.js')

/** For a page that is still asking for the address of a stream. */
export function prepareStreams(): void {
  if (!playsStreamsItself()) fetchPlayer().catch(() => {})
}

/** How far ahead (s) a stream is fetched: a tunnel should end sooner. */
const AHEAD = 120
/** So many pieces behind the present moment a live stream begins, and leaves out what was missed: the class goes on. */
const LIVE = { liveSyncDurationCount: 3, liveMaxLatencyDurationCount: 6 }
/** The pause (ms) before a stream that still has something to play is asked for more. */
const PAUSE = 3000

/**
 * Gives a video its address. Streams go through a player that is loaded for them: it keeps what has come when the line
 * breaks, while Android's browser gives up the whole stream with the first piece that fails. Returns the call that lets
 * go of the video.
 */
export function playAddress(
  video: HTMLVideoElement,
  address: string,
  { startAt = 0, failed = () => {} }: PlayOptions = {},
): () => void {
  if (!isPlaylist(address) || playsStreamsItself()) {
    video.src = address
    if (startAt) video.currentTime = startAt
    return () => {
      video.removeAttribute('src')
      // Without this the browser goes on loading what nobody sees.
      video.load()
    }
  }

  let end = () => {}
  let isEnded = false
  const settings: Partial<HlsConfig> = {
    maxBufferLength: AHEAD,
    ...LIVE,
    ...(startAt && { startPosition: startAt }),
    // The video itself hears of a piece only when all of it is there, which takes long on a slow line.
    xhrSetup(xhr, url) {
      if (!isPlaylist(url)) xhr.addEventListener('progress', () => video.dispatchEvent(new Event('progress')))
    },
  }
  fetchPlayer().then(
    ({ default: Hls }) => {
      if (isEnded) return
      const stream = new Hls(settings)
      let timer: ReturnType<typeof setTimeout> | undefined
      stream.on(Hls.Events.ERROR, (_name, { fatal, type }) => {
        if (!fatal) return
        const hasMore = video.readyState > HTMLMediaElement.HAVE_CURRENT_DATA
        if (type !== Hls.ErrorTypes.NETWORK_ERROR || !hasMore) return failed()
        clearTimeout(timer)
        timer = setTimeout(() => stream.startLoad(), PAUSE)
      })
      stream.loadSource(address)
      const isWanted = !video.paused
      stream.attachMedia(video)
      // WebKit stops a video that was told to play before it had its source.
      if (isWanted) video.play().catch(() => {})
      end = () => {
        clearTimeout(timer)
        // First, or the browser may still look for what the player takes away.
        video.removeAttribute('src')
        video.load()
        stream.destroy()
      }
    },
    () => !isEnded && failed(),
  )
  return () => {
    isEnded = true
    end()
  }
}
