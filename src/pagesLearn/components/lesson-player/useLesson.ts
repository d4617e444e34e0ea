import { computed, ref, shallowRef, watch } from 'vue'
import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { LessonCounters, LessonSession } from '@/kernel_module/api/paths'
import { useLatest } from '@/kernel_module/tools/pages/latest'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'
import { onLoad, usePageOptions } from '@/phone/pages'
import type { OpenLesson } from './lesson'

interface LessonRules {
  /** in place of asking the gateway alone */
  check?: () => Promise<LessonSession | null>
  /** For a lesson without a network: what can't be had then is left out without a word. */
  isSilent?: boolean
}

/** The lesson that a player was opened with: what the gateway knows of it, its counters and its material. */
export function useLesson({ check, isSilent }: LessonRules = {}) {
  const {
    activityId = '',
    planclassesId = '',
    classesId = '',
    scheduleId = '',
  } = usePageOptions('ACTIVITY_ALI')
  /** Nobody has asked for what is asked again while the lesson is open. */
  const ask = () =>
    postAction(withId(globel.checkSchedule, classesId, scheduleId), {}, { isSilent: !!session.data.value })
  const session: PageContent<LessonSession> = usePageContent(check ?? ask, { empty: {} })
  /** The learner has rated it here. */
  const isRated = ref(false)
  const lesson = computed((): OpenLesson => {
    const asOpened = { activityId, planclassesId, classesId, scheduleId }
    const { data } = session
    return { ...asOpened, ...data.value, ...(isRated.value && { appraise: true }) }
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
      // The counters know, too, whether only the answer was lost.
      await postAction(globel.addVideoInfoNum, { activityId: id, type }, { isSilent }).catch(() => {})
      const isLatest = begin()
      const counters = await postAction(globel.getInfoNum, { activityId: id }, { isSilent })
      if (counters && isLatest()) infoNum.value = counters
    } catch {
      // The learner has been told; the numbers stay as they were.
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

  // Whoever comes back to the lesson finds it going on, and has come once.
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
