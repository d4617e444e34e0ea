import type { EbookRecord, EbookSection } from '@/kernel_module/api/paths'
import { $store } from '@/kernel_module/store'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

export const sectionsOf = ({ chapterVOS = [] }: EbookRecord): EbookSection[] =>
  chapterVOS.flatMap(({ sectionVOS }) => sectionVOS ?? [])

/** Ids come as numbers or as text. */
export const placeOf = (sections: EbookSection[], id: unknown) =>
  sections.findIndex((section) => String(section.id) === String(id))

/** The taste of a book that everybody may have. */
export const firstSectionOf = (book: EbookRecord): EbookSection | undefined => sectionsOf(book)[0]

/** A membership counts from the moment that it is paid for, on every page that is open. */
export const isAllOpen = ({ free }: EbookRecord) => isYes(free) || isYes($store.user.studyVip.state)

export const isOpen = (book: EbookRecord, { id }: EbookSection) =>
  isAllOpen(book) || id === firstSectionOf(book)?.id

export const refuse = () => showToast({ title: '请先加入会员！', duration: 1000 })

/** The last second of a section is its end. */
const isOver = ({ duration }: EbookSection, seconds: number) => !!duration && seconds >= duration - 1

/**
 * Where the learner goes on. After a section that was heard to its end comes the next one; the last is heard anew. A place
 * that is not open any more gives way to the beginning.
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
