import { clearStorage } from '@/phone/storage'
import { LoggedOut } from '../tools/session'

/** What belongs to the phone, or is kept there by user id. Everything else goes with the person. */
const PHONE_KEYS = [
  'agreement',
  'visitPages',
  'storage_city',
  'storage_experYear',
  'storage_education',
  // Files that were downloaded: without these lists nobody finds them again.
  'audioDownMap',
  'classVideoMapAllUser',
  'progressVid',
]

const endings = new Set<() => unknown>()
let sessions = 0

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
    console.warn('session end', error)
  }
}

/** The next person on this phone finds nothing of the last one. Nothing that fails here may keep them signed in. */
export function endSession(): void {
  sessions += 1
  clearStorage(PHONE_KEYS)
  for (const ending of endings) void run(ending)
}

/** The answer, unless another session has begun while it was on its way. */
export async function inSession<T>(answer: Promise<T>): Promise<T> {
  const asked = sessions
  const value = await answer
  if (asked !== sessions) throw new LoggedOut()
  return value
}
