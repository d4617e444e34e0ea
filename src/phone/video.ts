/**
 * Gives a video its address. Streams (.m3u8) that the browser can't play itself go through a player that is loaded
 * for them. Returns the call that lets go of the stream.
 */
export function playAddress(video: HTMLVideoElement, address: string): () => void {
  const isStream = /\.m3u8($|\?)/i.test(address)
  if (!isStream || video.canPlayType('application/vnd.apple.mpegurl')) {
    video.src = address
    return () => video.removeAttribute('src')
  }

  let end = () => {}
  let isEnded = false
  void import('hls.js/light').then(({ default: Hls }) => {
    if (isEnded) return
    const stream = new Hls()
    stream.loadSource(address)
    stream.attachMedia(video)
    end = () => stream.destroy()
  })
  return () => {
    isEnded = true
    end()
  }
}
