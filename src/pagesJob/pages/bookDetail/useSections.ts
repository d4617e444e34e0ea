import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { postJson } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { EbookRecord, EbookSection } from '@/kernel_module/api/paths'
import { onUnload, type PageOptions } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { isOpen, keptPlace, refuse, sectionsOf } from './access'
import type { useBook } from './useBook'

const REPORT_EVERY = 12_000

/** Which section is heard, where it begins, and that the learner finds the place again. */
export function useSections(
  { id = '', sectionId, isSection }: PageOptions,
  { book, track, countPlay }: ReturnType<typeof useBook>,
) {
  const current = shallowRef<EbookSection>()
  const startAt = ref(0)
  /** how far it has been heard, in seconds */
  let place: number | undefined

  const sections = computed(() => (book.data.value ? sectionsOf(book.data.value) : []))
  const indexOf = (section?: EbookSection) => sections.value.findIndex((one) => one.id === section?.id)

  /** Whoever asks for a section, the book decides whether it may be heard. */
  function change(section: EbookSection, seconds = 0): boolean {
    if (!isOpen(book.data.value!, section)) {
      refuse()
      return false
    }
    startAt.value = seconds
    current.value = section
    return true
  }

  function choose(section: EbookSection): boolean {
    if (!change(section)) return false
    track('read_listen', section)
    countPlay(section, { isSilent: true }).catch(() => {})
    return true
  }

  function step(by: 1 | -1) {
    const section = sections.value[indexOf(current.value) + by]
    if (section) {
      if (change(section)) track('read_listen', section)
    } else if (by > 0) showToast({ title: '最后一章' })
  }

  function begin(record: EbookRecord) {
    const [first] = sections.value
    if (!first) return
    const chosen = isSection && sections.value.find((section) => section.id === sectionId)
    if (!chosen) change(...keptPlace(record))
    else if (!change(chosen)) change(first)
    if (!isSection) track('read_listen', current.value)
  }

  function report() {
    if (!current.value) return
    const { id: section, chapterId } = current.value
    const pastTimeStamp = place === undefined ? null : Math.floor(place)
    const progress = { ebookId: id, chapterId, sectionId: section, pastTimeStamp }
    postJson(globel.matEbookStuHistory, progress, { isSilent: true }).catch(() => {})
  }

  let timer: ReturnType<typeof setInterval> | undefined
  const opened = watch(book.data, (record) => {
    if (!record) return
    opened.stop()
    begin(record)
    timer = setInterval(report, REPORT_EVERY)
  })
  onScopeDispose(() => clearInterval(timer))
  onUnload(() => {
    report()
    if (current.value) countPlay(current.value, { isSilent: true }).catch(() => {})
  })

  return {
    current,
    startAt,
    choose,
    step,
    heard(seconds: number) {
      place = seconds
    },
  }
}
