/**
 * Only one player sounds at a time, and none in a page that is out of sight. `shareSound(document)` covers all players
 * in the DOM. Pass others, such as `new Audio()`, to `shareSound` themselves.
 */

let sounding: HTMLMediaElement | undefined

/** A muted video doesn't pause others until it is unmuted. */
function claim({ target }: Event): void {
  const media = target as HTMLMediaElement
  if (media.paused || media.muted || media === sounding) return
  const before = sounding
  sounding = media
  before?.pause()
}

/** Drops the reference to the player, whose page may be closing. */
function release({ target }: Event): void {
  if (target === sounding) sounding = undefined
}

/** Players that continue while their page is out of sight. Their owners have to pause them. */
const independent = new WeakSet<HTMLMediaElement | Document>()

export function shareSound(source: HTMLMediaElement | Document, { isIndependent = false } = {}): void {
  if (isIndependent) independent.add(source)
  // Media events don't bubble, so listen in the capture phase.
  source.addEventListener('play', claim, true)
  source.addEventListener('volumechange', claim, true)
  source.addEventListener('pause', release, true)
}

/** Pauses all players except independent ones. Call it when the user leaves a page, a tab or the app. */
export function pauseAll(): void {
  for (const player of document.querySelectorAll<HTMLMediaElement>('audio, video')) player.pause()
  if (sounding && !independent.has(sounding)) sounding.pause()
}
