/**
 * What somebody has typed or tried to send stays theirs until it is sent or emptied, whatever becomes of the page, the
 * app or the session. It lies on the phone by learner and by place: a page with its options, or a conversation.
 */
import { getStored, setStorage } from '@/phone/storage'
import type { Known } from './calls/arrival'
import { currentUser } from './calls/session'

const KEY = 'unsent'
/** in milliseconds */
export const KEPT_FOR = 30 * 24 * 60 * 60 * 1000

interface Kept {
  /** when it was last touched */
  at: number
  content?: unknown
  /** What the platform had before, for something that was on its way when the app closed. */
  sentAfter?: Known
}

export type KeptByPlace = Record<string, Kept>

function readAll(): Record<string, KeptByPlace> {
  const all = getStored(KEY, {})
  const isFresh = ([, { at }]: [string, Kept]) => Date.now() - at < KEPT_FOR
  return Object.fromEntries(
    Object.entries(all).map(([learner, places]) => [
      learner,
      Object.fromEntries(Object.entries(places).filter(isFresh)),
    ]),
  )
}

/** How the places of papers begin that could not be handed in when their time was over. */
export const LATE_PAPERS = 'paper '

const currentLearner = () => String(currentUser().id ?? '')

/** Where the learner who is signed in now has left something: the places that begin so. */
export const unsentPlaces = (beginning: string): string[] =>
  Object.keys(readAll()[currentLearner()] ?? {}).filter((place) => place.startsWith(beginning))

/** What the learner who is signed in now has left at a place. `T` is what that place keeps there. */
export function unsentAt<T>(place: string) {
  const learner = currentLearner()

  const read = () => readAll()[learner]?.[place]

  function write(kept?: Kept): void {
    const all = readAll()
    const { [place]: _before, ...others } = all[learner] ?? {}
    setStorage(KEY, { ...all, [learner]: kept ? { ...others, [place]: kept } : others })
  }

  /** Also of something that keeps no text. */
  const mark = (sentAfter?: Known) => {
    const content = read()?.content
    write(sentAfter || content !== undefined ? { at: Date.now(), content, sentAfter } : undefined)
  }

  return {
    content: () => read()?.content as T | undefined,
    keep: (content: T) => write({ ...read(), at: Date.now(), content }),
    remove: () => write(),
    mark: { begin: (before: Known) => mark(before), end: () => mark(), earlier: () => read()?.sentAfter },
  }
}
