import type { HlsConfig } from 'hls.js'

export interface PlayOptions {
  /** seconds to begin at */
  startAt?: number
  /** the stream's player has given up; what the browser plays itself reports an "error" event */
  failed?: () => void
}

/**
 * Gives a video its address. Streams (.m3u8) that the browser can't play itself go through a player that is loaded
 * for them. Returns the call that lets go of the stream.
 */
export function playAddress(
  video: HTMLVideoElement,
  address: string,
  { startAt = 0, failed = () => {} }: PlayOptions = {},
): () => void {
  const isStream = /\.m3u8($|\?)/i.test(address)
  if (!isStream || video.canPlayType('application/vnd.apple.mpegurl')) {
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
  const settings: Partial<HlsConfig> = startAt ? { startPosition: startAt } : {}
  import('hls.js/light').then(
    ({ default: Hls }) => {
      if (isEnded) return
      const stream = new Hls(settings)
      stream.on(Hls.Events.ERROR, (_name, { fatal }) => fatal && failed())
      stream.loadSource(address)
      stream.attachMedia(video)
      end = () => stream.destroy()
    },
    () => !isEnded && failed(),
  )
  return () => {
    isEnded = true
    end()
  }
}
