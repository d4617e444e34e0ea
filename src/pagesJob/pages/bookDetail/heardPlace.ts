import { postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { HeardPlace } from '@/kernel_module/api/paths'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { getStored, removeStorage, setStorage } from '@/phone/storage'

const KEY = 'ebookPlace'
let last: HeardPlace | undefined

/** On the phone, until the platform has it: it may be out of reach, or the app be closed before it is told. */
export function keepPlace(place: HeardPlace): void {
  last = place
  setStorage(KEY, { ...place, userId: currentUser().id })
}

export async function tellPlace(place: HeardPlace): Promise<void> {
  keepPlace(place)
  await postJson(globel.matEbookStuHistory, place, { isSilent: true })
  // Whoever listens on is further by now.
  if (last === place) removeStorage(KEY)
}

/** The place in a book that the platform does not know yet. */
export function untoldPlace(ebookId: string): Partial<HeardPlace> {
  const kept = getStored(KEY, {})
  return kept.ebookId === ebookId && kept.userId === currentUser().id ? kept : {}
}
