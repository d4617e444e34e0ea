import type { EbookRecord, EbookSection } from '@/kernel_module/api/paths'
import { BEING_PROCESSED, isBeingConfirmed } from '@/kernel_module/pay/latePayments'
import { $store } from '@/kernel_module/store'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

export const sectionsOf = ({ chapterVOS = [] }: EbookRecord): EbookSection[] =>
  chapterVOS.flatMap(({ sectionVOS }) => sectionVOS ?? [])

/** Ids are strings or numbers. */
export const placeOf = (sections: EbookSection[], id: unknown) =>
  sections.findIndex((section) => String(section.id) === String(id))

/** The first section is free for everybody. */
export const firstSectionOf = (book: EbookRecord): EbookSection | undefined => sectionsOf(book)[0]

/** Reads the store, so that a new membership applies at once on every open page. */
export const isAllOpen = ({ free }: EbookRecord) => isYes(free) || isYes($store.user.studyVip.state)

export const isOpen = (book: EbookRecord, { id }: EbookSection) =>
  isAllOpen(book) || id === firstSectionOf(book)?.id

export const refuse = () =>
  isBeingConfirmed({ productId: 'reading' })
    ? showToast({ title: BEING_PROCESSED })
    : showToast({ title: '请先加入会员！', duration: 1000 })

/** The last second of a section counts as its end. */
const isOver = ({ duration }: EbookSection, seconds: number) =>
  Number(duration) > 0 && seconds >= Number(duration) - 1

/**
 * The section and second to continue from. After a finished section, this is the next one, or the same again if there is
 * none that the learner may hear. If the learner may no longer hear the stored section, it is the start of the book.
 */
export function keptPlace(book: EbookRecord): [section: EbookSection, seconds: number] {
  const sections = sectionsOf(book)
  const at = placeOf(sections, book.sectionId)
  const kept = sections[at]
  if (!kept || !isOpen(book, kept)) return [sections[0], 0]
  const seconds = Number(book.pastTimeStamp) || 0
  if (!isOver(kept, seconds)) return [kept, seconds]
  const next = sections[at + 1]
  return [next && isOpen(book, next) ? next : kept, 0]
}
