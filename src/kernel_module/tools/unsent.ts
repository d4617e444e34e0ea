/**
 * What somebody has typed or tried to send stays theirs until it is sent or emptied, whatever becomes of the page, the
 * app or the session. It lies on the phone by learner and by place: a page with its options, or a conversation.
 */
import { getStored, setStorage } from '@/phone/storage'
import type { Known, Mark } from './calls/arrival'
import { currentUser } from './calls/session'

const KEY = 'unsent'
/** in milliseconds */
export const KEPT_FOR = 30 * 24 * 60 * 60 * 1000
/** What has not come by then never will; the same may have been done on another phone. */
const TRIED_FOR = 24 * 60 * 60 * 1000

interface Kept {
  /** when it was last touched */
  at: number
  content?: unknown
  /** What the platform had before, for something that was on its way when the app closed; `null` where nobody could say. */
  sentAfter?: Known | null
  /** The same for what may still come, by a digest of what it says, and when it was last tried. */
  tried?: Record<string, { at: number; before: Known }>
}

/** Tells texts apart without keeping them: not all that is sent may stay on the phone. */
function digestOf(text: string): number {
  let digest = 0
  for (let at = 0; at < text.length; at++) digest = Math.imul(digest ^ text.charCodeAt(at), 16_777_619)
  return digest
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
  function change(fields: Partial<Kept>): void {
    const { content, sentAfter, tried } = { ...read(), ...fields }
    const isEmpty = [content, sentAfter, tried].every((part) => part === undefined)
    write(isEmpty ? undefined : { at: Date.now(), content, sentAfter, tried })
  }

  const tries: Mark['tries'] = {
    get(what) {
      const { at, before } = read()?.tried?.[digestOf(what)] ?? { at: 0 }
      return Date.now() - at < TRIED_FOR ? before : undefined
    },
    set: (what, before) =>
      change({ tried: { ...read()?.tried, [digestOf(what)]: { at: Date.now(), before } } }),
    delete(what) {
      const { [digestOf(what)]: _settled, ...others } = read()?.tried ?? {}
      change({ tried: Object.keys(others).length ? others : undefined })
    },
    clear: () => change({ tried: undefined }),
  }

  return {
    content: () => read()?.content as T | undefined,
    keep: (content: T) => change({ content }),
    remove: () => change({ content: undefined, sentAfter: undefined }),
    mark: {
      begin: (sentAfter: Known | null) => change({ sentAfter }),
      end: () => change({ sentAfter: undefined }),
      earlier: () => read()?.sentAfter,
      tries,
    },
  }
}
