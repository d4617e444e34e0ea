import { clearStorage, type StoredName } from '@/phone/storage'
import { log } from '../tools/log'
import { countSession } from '../tools/calls/session'

/** Keys that belong to the phone, or that store data by user id. A logout removes all others. */
const PHONE_KEYS: readonly StoredName[] = [
  'agreement',
  'browserPermissions',
  'checkStatus',
  'isAlbumOpen',
  'visitPages',
  'storage_city',
  'storage_experYear',
  'storage_education',
  // Downloaded files can't be found without these lists.
  'audioDownMap',
  'classVideoMapAllUser',
  'progressVid',
  'videoFiles',
  // started exams, by learner
  'examAnswer',
  // unsent texts, by learner
  'unsent',
  // payments that the school may not know about yet, by learner
  'payments',
  // The data of the last login, for an automatic one. The next login replaces them, and a logout clears them.
  'loginUserInfo',
  'loginType',
]

/**
 * What the next session keeps. A visitor who signs in is still the same person and keeps their choices; in another
 * school, only their notifications. A learner leaves nothing.
 */
export type Legacy = 'nothing' | 'notices' | 'choices'

type Ending = (legacy: Legacy) => unknown

const endings = new Set<Ending>()

/**
 * Registers a clean-up for personal data, or for a connection in the user's name. It also runs when another user or
 * another organisation takes over, and possibly while nobody is signed in. Returns a function that removes it.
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

/** Removes all data of the current user. An error in one clean-up must not stop the others. */
export function endSession(legacy: Legacy = 'nothing'): void {
  countSession()
  if (legacy !== 'choices')
    clearStorage(legacy === 'notices' ? [...PHONE_KEYS, 'unReadNoticeList'] : PHONE_KEYS)
  for (const ending of endings) void run(ending, legacy)
}

/** Resets a store module for the next user. */
export function personal<Store extends { $reset: () => void }>(useStore: () => Store): () => Store {
  onSessionEnd((legacy) => {
    if (legacy !== 'choices') useStore().$reset()
  })
  return useStore
}
