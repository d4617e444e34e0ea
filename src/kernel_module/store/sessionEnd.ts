import { clearStorage } from '@/phone/storage'
import { log } from '../tools/log'
import { countSession } from '../tools/session'

/** What belongs to the phone, or is kept there by user id. Everything else goes with the person. */
const PHONE_KEYS = [
  'agreement',
  'browserPermissions',
  'visitPages',
  'storage_city',
  'storage_experYear',
  'storage_education',
  // Files that were downloaded: without these lists nobody finds them again.
  'audioDownMap',
  'classVideoMapAllUser',
  'progressVid',
  // The last login, to repeat it: the next one replaces it, a logout empties it.
  'loginUserInfo',
  'loginType',
]

const endings = new Set<() => unknown>()

/**
 * For whoever holds something of the signed-in person or a connection in their name. It runs when another user or
 * another organisation takes over, too, and may find nobody there. Returns the call that takes it back.
 */
export function onSessionEnd(ending: () => unknown): () => void {
  endings.add(ending)
  return () => void endings.delete(ending)
}

async function run(ending: () => unknown): Promise<void> {
  try {
    await ending()
  } catch (error) {
    log.warn('session end', error)
  }
}

/** The next person on this phone finds nothing of the last one. Nothing that fails here may keep them signed in. */
export function endSession(): void {
  countSession()
  clearStorage(PHONE_KEYS)
  for (const ending of endings) void run(ending)
}
