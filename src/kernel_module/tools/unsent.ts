/**
 * Texts that a learner typed but hasn't sent, and requests that were under way when the app closed. Stored on the phone by
 * learner and by place: a page with its options, or a conversation.
 */
import { getStored, setStorage } from '@/phone/storage'
import type { Mark, Snapshot } from './calls/sendOnce'
import { currentUser } from './calls/session'

const KEY = 'unsent'
/** in milliseconds */
export const KEPT_FOR = 30 * 24 * 60 * 60 * 1000

interface Kept {
  /** when it was last changed */
  at: number
  content?: unknown
  /** The snapshot of a request that is under way; `null` if there is none. */
  sentAfter?: Snapshot | null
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

/** Prefix of the places of exam papers that couldn't be handed in when their time was over. */
export const LATE_PAPERS = 'paper '

const currentLearner = () => String(currentUser().id ?? '')

/** The places with this prefix where the current learner has something unsent. */
export const unsentPlaces = (prefix: string): string[] =>
  Object.keys(readAll()[currentLearner()] ?? {}).filter((place) => place.startsWith(prefix))

/** What the current learner has unsent at a place. `T` is the type of its content. */
export function unsentAt<T>(place: string) {
  const learner = currentLearner()

  const read = () => readAll()[learner]?.[place]

  function write(kept?: Kept): void {
    const all = readAll()
    const { [place]: _before, ...others } = all[learner] ?? {}
    setStorage(KEY, { ...all, [learner]: kept ? { ...others, [place]: kept } : others })
  }

  function change(fields: Partial<Kept>): void {
    const { content, sentAfter } = { ...read(), ...fields }
    const isEmpty = content === undefined && sentAfter === undefined
    write(isEmpty ? undefined : { at: Date.now(), content, sentAfter })
  }

  const mark: Mark = {
    begin: (sentAfter) => change({ sentAfter }),
    end: () => change({ sentAfter: undefined }),
    earlier: () => read()?.sentAfter,
  }

  return {
    content: () => read()?.content as T | undefined,
    keep: (content: T) => change({ content }),
    remove: () => change({ content: undefined, sentAfter: undefined }),
    mark,
  }
}
