/**
 * Only one player sounds at a time, and none in a page that is out of sight. `shareSound(document)` covers all players
 * in the DOM; one outside of it (`new Audio()`) has to be passed to `shareSound` itself.
 */

let sounding: HTMLMediaElement | undefined

/** A muted video disturbs nobody until its sound is switched on. */
function claim({ target }: Event): void {
  const media = target as HTMLMediaElement
  if (media.paused || media.muted || media === sounding) return
  const before = sounding
  sounding = media
  before?.pause()
}

/** Lets go of the player, which may belong to a page that closes. */
function release({ target }: Event): void {
  if (target === sounding) sounding = undefined
}

/** These go on while their page is out of sight: whoever starts one pauses it, too. */
const independent = new WeakSet<HTMLMediaElement | Document>()

export function shareSound(source: HTMLMediaElement | Document, { isIndependent = false } = {}): void {
  if (isIndependent) independent.add(source)
  // A video's events do not bubble: a page's videos are only heard on the way down.
  source.addEventListener('play', claim, true)
  source.addEventListener('volumechange', claim, true)
  source.addEventListener('pause', release, true)
}

/** For when another page, tab or app opens: whatever plays belongs to what was in sight before. */
export function pauseAll(): void {
  for (const player of document.querySelectorAll<HTMLMediaElement>('audio, video')) player.pause()
  if (sounding && !independent.has(sounding)) sounding.pause()
}
