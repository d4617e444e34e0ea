import { clearStorage, type StoredKey } from '@/phone/storage'
import { log } from '../tools/log'
import { countSession } from '../tools/calls/session'

/** What belongs to the phone, or is kept there by user id. Everything else goes with the person. */
const PHONE_KEYS: readonly StoredKey[] = [
  'agreement',
  'browserPermissions',
  'checkStatus',
  'visitPages',
  'storage_city',
  'storage_experYear',
  'storage_education',
  // Files that were downloaded: without these lists nobody finds them again.
  'audioDownMap',
  'classVideoMapAllUser',
  'progressVid',
  'videoFiles',
  // Exams that were begun, each with its learner.
  'examAnswer',
  // What was typed and not sent, by learner.
  'unsent',
  // The last login, to repeat it: the next one replaces it, a logout empties it.
  'loginUserInfo',
  'loginType',
]
const NOTICES: readonly StoredKey[] = ['unReadNoticeList', 'untappedNotices']

/**
 * What the next session inherits. Whoever signs in is still the visitor they were: their choices go along, into another
 * school at least their notices. A learner leaves nothing.
 */
export type Legacy = 'nothing' | 'notices' | 'choices'

type Ending = (legacy: Legacy) => unknown

const endings = new Set<Ending>()

/**
 * For whoever holds something of the signed-in person or a connection in their name. It runs when another user or
 * another organisation takes over, too, and may find nobody there. Returns the call that takes it back.
 */
export function onSessionEnd(ending: Ending): () => void {
  endings.add(ending)
  return () => void endings.delete(ending)
}

async function run(ending: Ending, legacy: Legacy): Promise<void> {
  try {
    await ending(legacy)
  } catch (error) {
    log.warn('session end', error)
  }
}

/** The next person on this phone finds nothing of the last one. Nothing that fails here may keep them signed in. */
export function endSession(legacy: Legacy = 'nothing'): void {
  countSession()
  if (legacy !== 'choices') clearStorage(legacy === 'notices' ? [...PHONE_KEYS, ...NOTICES] : PHONE_KEYS)
  for (const ending of endings) void run(ending, legacy)
}

/** A store module that begins anew with the next person. */
export function personal<Store extends { $reset: () => void }>(useStore: () => Store): () => Store {
  onSessionEnd((legacy) => {
    if (legacy !== 'choices') useStore().$reset()
  })
  return useStore
}
