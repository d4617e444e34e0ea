import { postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { EbookRecord, HeardPlace } from '@/kernel_module/api/paths'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { getStored, removeStorage, setStorage } from '@/phone/storage'

const KEY = 'ebookPlace'
let last: HeardPlace | undefined
/** One of these the platform has, as far as this phone knows: a report without an answer may have arrived or not. */
let told: string[] = []

const markOf = ({ sectionId, pastTimeStamp }: Pick<EbookRecord, 'sectionId' | 'pastTimeStamp'>) =>
  `${sectionId} ${pastTimeStamp}`

/** On the phone, until the platform has it: it may be out of reach, or the app be closed before it is told. */
export function keepPlace(place: HeardPlace): void {
  last = place
  setStorage(KEY, { ...place, userId: currentUser().id, follows: told })
}

export async function tellPlace(place: HeardPlace): Promise<void> {
  told = [...new Set([...told, markOf(place)])]
  keepPlace(place)
  await postJson(globel.matEbookStuHistory, place, { isSilent: true })
  told = [markOf(place)]
  // Whoever listens on is further by now.
  if (last === place) removeStorage(KEY)
}

/** The place in a book that the platform does not know yet. What another phone has told it since is newer. */
export function untoldPlace(ebookId: string, book: EbookRecord): Partial<HeardPlace> {
  told = [markOf(book)]
  const kept = getStored(KEY, {})
  const isOwn = kept.ebookId === ebookId && kept.userId === currentUser().id
  return isOwn && kept.follows?.includes(markOf(book)) ? kept : {}
}
