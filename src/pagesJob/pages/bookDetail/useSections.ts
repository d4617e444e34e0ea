import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import type { EbookRecord, EbookSection } from '@/kernel_module/api/paths'
import { changeOption, onUnload, usePageOptions, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { isOpen, keptPlace, placeOf, refuse, sectionsOf } from './access'
import { keepPlace, markOf, tellPlace, untoldPlace } from './heardPlace'
import type { useBook } from './useBook'

const REPORT_EVERY = 12_000

/**
 * The section that plays, its start position, and reports of the place, so that the learner can continue there later.
 */
export function useSections({ book, track, countPlay }: ReturnType<typeof useBook>) {
  const page = usePageRecord()
  const { id = '', sectionId, isSection } = usePageOptions('BOOKLISTEN')
  const current = shallowRef<EbookSection>()
  const startAt = ref(0)
  /** seconds heard */
  let place = 0

  const sections = computed(() => (book.data.value ? sectionsOf(book.data.value) : []))

  /** All ways to change the section pass this check. */
  function change(section: EbookSection, seconds = 0): boolean {
    if (!isOpen(book.data.value!, section)) {
      refuse()
      return false
    }
    // It is playing already.
    if (section === current.value) return true
    place = startAt.value = seconds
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
    const section = sections.value[placeOf(sections.value, current.value?.id) + by]
    if (section) {
      if (change(section)) track('read_listen', section)
    } else if (by > 0) showToast({ title: '最后一章' })
  }

  function begin(record: EbookRecord) {
    const [first] = sections.value
    if (!first) return
    const untold = untoldPlace(id, record)
    const chosen = isSection && sections.value[placeOf(sections.value, sectionId)]
    if (!chosen) change(...keptPlace({ ...record, ...untold }))
    else if (!change(chosen)) change(first)
    if (!isSection) track('read_listen', current.value)
    // Drop the option: if the phone reloads this page, the learner continues from their last place instead.
    else changeOption(page, 'isSection')
  }

  const heardPlace = ({ id: section, chapterId }: EbookSection) => ({
    ebookId: id,
    chapterId,
    sectionId: section,
    pastTimeStamp: Math.floor(place),
  })

  /** Report each place only once: another phone may have continued since. */
  let told: string | undefined

  function report() {
    const now = current.value && heardPlace(current.value)
    if (!now || markOf(now) === told) return
    tellPlace(now).then(
      () => (told = markOf(now)),
      () => {},
    )
  }

  function heard(seconds: number) {
    place = seconds
    if (current.value) keepPlace(heardPlace(current.value))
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
    heard,
  }
}
