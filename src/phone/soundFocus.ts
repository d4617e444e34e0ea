/**
 * One thing sounds at a time, whatever it is: who starts silences what sounded before. Videos in a page are heard of
 * here by themselves; a player that stands in no page (`new Audio()`) has to be given to `shareSound`.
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

export function shareSound(source: HTMLMediaElement | Document): void {
  // A video's events do not bubble: a page's videos are only heard on the way down.
  source.addEventListener('play', claim, true)
  source.addEventListener('volumechange', claim, true)
  source.addEventListener('pause', release, true)
}
