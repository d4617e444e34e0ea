/*
 * Keeps today's lessons sorted by start and finds the one to show for a class. They reload when
 * the page shows again and when the state of a lesson is due to change.
 */
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { LiveLesson } from '@/kernel_module/api/paths'
import { LIVE, nextChange, NOT_BEGUN } from '@/kernel_module/common/lessonState'
import { reloadWhenDue } from '@/kernel_module/tools/pages/newDay'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { onShow } from '@/phone/pages'

/**
 * A lesson without a start time counts as an empty text and comes first.
 */
const byStart = (one: LiveLesson, other: LiveLesson) =>
  (one.startTime ?? '').localeCompare(other.startTime ?? '')

/** Today's lessons, for the cards of their classes. */
export function useLessonsToday() {
  const { data, refresh } = usePageContent(
    async () => (await getAction(globel.getLive, {}, { isSilent: true }))?.sort(byStart),
    { empty: [] },
  )
  const lessons = () => data.value ?? []

  // Skipped until a first load has succeeded. An empty list is truthy and is refreshed, too.
  onShow(() => data.value && refresh())
  reloadWhenDue(() => lessons().map(nextChange), refresh)

  /** The class's live lesson, or else its next one. */
  function nextIn(planclassesId = ''): LiveLesson | undefined {
    const own = lessons().filter((lesson) => lesson.planclassesId === planclassesId)
    // The list is sorted, so this finds the earliest lesson in that state.
    const inState = (wanted: number) => own.find(({ state }) => Number(state) === wanted)
    return inState(LIVE) ?? inState(NOT_BEGUN)
  }

  return { refresh, nextIn }
}
