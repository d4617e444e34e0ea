import { computed, ref, shallowRef, watch } from 'vue'
import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { LessonCounters, LessonSession } from '@/kernel_module/api/paths'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'
import { flag } from '@/kernel_module/utils/util'
import { onLoad, usePageOptions } from '@/phone/pages'
import type { OpenLesson } from './lesson'

interface LessonRules {
  /** replaces the request for the lesson's record */
  check?: () => Promise<LessonSession | null>
  /** for lessons that work offline: failed requests show no toast */
  isSilent?: boolean
}

/** The lesson that a player was opened with: its record, counters and material. */
export function useLesson({ check, isSilent }: LessonRules = {}) {
  const {
    activityId = '',
    planclassesId = '',
    classesId = '',
    scheduleId = '',
  } = usePageOptions('ACTIVITY_ALI')
  /** Repeated checks are silent, because the learner didn't ask for them. */
  const ask = () =>
    postAction(withId(globel.checkSchedule, classesId, scheduleId), {}, { isSilent: !!session.data.value })
  const session: PageContent<LessonSession> = usePageContent(check ?? ask, { empty: {} })
  /** The learner has rated the lesson since it loaded. */
  const isRated = ref(false)
  const lesson = computed((): OpenLesson => {
    const asOpened = { activityId, planclassesId, classesId, scheduleId }
    const { data } = session
    return { ...asOpened, ...data.value, ...(isRated.value && { appraise: flag(true) }) }
  })
  const status = computed(() => {
    const { activityStatus } = lesson.value
    return activityStatus === undefined ? undefined : Number(activityStatus)
  })

  const infoNum = shallowRef<LessonCounters>({})
  const begin = useLatest()

  async function count(type: 'watchNum' | 'flowerNum') {
    const { activityId: id } = lesson.value
    if (!id) return
    try {
      // Even if the request fails, load the counters: perhaps only the response was lost.
      await postAction(globel.addVideoInfoNum, { activityId: id, type }, { isSilent }).catch(() => {})
      const isLatest = begin()
      const counters = await postAction(globel.getInfoNum, { activityId: id }, { isSilent })
      if (counters && isLatest()) infoNum.value = counters
    } catch {
      // A toast has told the learner; the old numbers stay.
    }
  }

  const resources = usePageContent(
    async () => {
      const list = await getAction(withId(globel.getScheduleResources, scheduleId), {}, { isSilent })
      const { classesName, planclassesId: planId } = lesson.value
      return (list ?? []).map((resource) => ({ ...resource, classesId, classesName, planclassesId: planId }))
    },
    { empty: [] },
  )

  // Load once: coming back to the lesson must not restart it or count as another visit.
  onLoad(() => void session.refresh())
  watch(
    session.data,
    () => {
      void count('watchNum')
      void resources.refresh()
    },
    { once: true },
  )

  return {
    lesson,
    status,
    session,
    resources,
    infoNum,
    addFlowerNum: () => count('flowerNum'),
    rate: () => (isRated.value = true),
  }
}

export type Lesson = ReturnType<typeof useLesson>
