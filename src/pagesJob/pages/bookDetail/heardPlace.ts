import { postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { EbookRecord, HeardPlace } from '@/kernel_module/api/paths'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { getStored, removeStorage, setStorage } from '@/phone/storage'

const KEY = 'ebookPlace'
let last: HeardPlace | undefined
/** The places that the backend may have stored: a report without a response may have arrived or not. */
let told: string[] = []

export const markOf = ({ sectionId, pastTimeStamp }: Pick<EbookRecord, 'sectionId' | 'pastTimeStamp'>) =>
  `${sectionId} ${pastTimeStamp}`

/** Stores the place on the phone until the backend has it, in case the phone is offline or the app is closed. */
export function keepPlace(place: HeardPlace): void {
  last = place
  setStorage(KEY, { ...place, userId: currentUser().id, follows: told })
}

export async function tellPlace(place: HeardPlace): Promise<void> {
  told = [...new Set([...told, markOf(place)])]
  keepPlace(place)
  await postJson(globel.matEbookStuHistory, place, { isSilent: true })
  told = [markOf(place)]
  // If the learner has listened on meanwhile, keep the newer place.
  if (last === place) removeStorage(KEY)
}

/** The place that hasn't reached the backend yet. If another phone has reported a newer one, returns {}. */
export function untoldPlace(ebookId: string, book: EbookRecord): Partial<HeardPlace> {
  told = [markOf(book)]
  const kept = getStored(KEY, {})
  const isOwn = kept.ebookId === ebookId && kept.userId === currentUser().id
  return isOwn && kept.follows?.includes(markOf(book)) ? kept : {}
}
