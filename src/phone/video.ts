import type { HlsConfig } from 'hls.js'

export interface PlayOptions {
  /** the second to start at */
  startAt?: number
  /** called when the stream's player gives up; what the browser plays itself fires an "error" event instead */
  failed?: () => void
}

export const isPlaylist = (address: string) => /\.m3u8($|\?)/i.test(address)

/** Ends the address of a stream that is stored on the phone. */
export const STORED_STREAM = '#stored.m3u8'
/** The library can play streams that are stored on the phone: from iOS 17.1 on, also on iPhones. */
export const canPlayStored = () => 'MediaSource' in globalThis || 'ManagedMediaSource' in globalThis

/** iPhones play streams well themselves, but only from the network. */
const playsStreamsItself = () => !('MediaSource' in window)
/** The full build: the light one doesn't load separate audio tracks. */
const fetchPlayer = () => import('hls.js')

/** Loads the stream player early, while a page still waits for the stream's address. */
export function prepareStreams(): void {
  if (!playsStreamsItself()) fetchPlayer().catch(() => {})
}

/** How far ahead (s) a stream is buffered: enough for most tunnels. */
const AHEAD = 120
/**
 * A live stream starts this many segments behind the present. After a long delay it skips ahead, as the class goes on.
 */
const LIVE = { liveSyncDurationCount: 3, liveMaxLatencyDurationCount: 6 }
/** After a network error, how long (ms) to wait before trying again, while something is still buffered. */
const PAUSE = 3000

/**
 * Starts loading a video. Streams need a library, loaded on demand: it keeps what is buffered when the connection
 * breaks, while Android's browser gives up the whole stream after one failed segment. Returns the function that
 * releases the video.
 */
export function playAddress(
  video: HTMLVideoElement,
  address: string,
  { startAt = 0, failed = () => {} }: PlayOptions = {},
): () => void {
  if (!isPlaylist(address) || (playsStreamsItself() && !address.endsWith(STORED_STREAM))) {
    video.src = address
    if (startAt) video.currentTime = startAt
    return () => {
      video.removeAttribute('src')
      // Otherwise the browser continues to load the video.
      video.load()
    }
  }

  let end = () => {}
  let isEnded = false
  const settings: Partial<HlsConfig> = {
    maxBufferLength: AHEAD,
    ...LIVE,
    ...(startAt && { startPosition: startAt }),
    // The video only reports whole segments, which take long on a slow connection. Report their progress, too.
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
      // WebKit pauses a video if `play()` was called before it had its source.
      if (isWanted) video.play().catch(() => {})
      end = () => {
        clearTimeout(timer)
        // Do this first, or the browser may request the blob URL that `destroy` revokes.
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
