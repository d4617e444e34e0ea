import { shallowRef, type ShallowRef } from 'vue'
import type { ClassCardRecord } from '@/components/class-list/openClass'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useLatest } from '@/kernel_module/tools/latest'

export interface PlanSubject {
  subjectId: string
  subjectName: string
  /** it has a test tree and a score forecast */
  showForecastScore?: boolean
  children?: ClassCardRecord[]
}

/** Which tiles the school has switched on for the plan class. */
export interface TileFlags {
  treeFlag?: boolean
  dayFlag?: boolean
  weekFlag?: boolean
  monthFlag?: boolean
  interviewFlag?: boolean
  historyFlag?: boolean
}

export interface StudyStatistics {
  disActiveDate?: string
  toDayWatchDurationSeconds?: number
  watchScheduleNum?: number
  examUseSeconds?: number
  watchDurationSeconds?: number
  examCountDown?: number
}

export interface HeadTeacher {
  photo?: string
  /** also the name that the teacher's messages come under */
  userId: string
}

/** What the gateway knows of one plan class. Each answer fills its own part; one that fails leaves it as it was. */
export function usePlanHome(planclassesId?: string) {
  const begin = useLatest()
  const subjects = shallowRef<PlanSubject[]>()
  const flags = shallowRef<TileFlags>()
  const statistics = shallowRef<StudyStatistics>({})
  const teachers = shallowRef<HeadTeacher[]>([])

  /** Rejects when the subjects fail: without them there is no way into the classes. */
  async function load(): Promise<void> {
    if (!planclassesId) return void (subjects.value = [])
    const isLatest = begin()
    const fill = async <T>(part: ShallowRef<T>, path: string, query?: object) => {
      const answer = await getAction<T | null>(path, query, true)
      if (isLatest() && answer) part.value = answer
    }
    const plan = { planclassesId }
    const others = [
      fill(flags, `/b/classes/wxapp/classes/ShowTitleIconFlag/${planclassesId}`),
      fill(statistics, '/b/classes/wxapp/studentPlanclasses/statistics', plan),
      fill(teachers, globel.getPlanclassesHeadTeacher, plan),
    ]
    void Promise.allSettled(others)
    await fill(subjects, globel.studentClassesSubject + planclassesId)
    if (isLatest()) subjects.value ??= []
  }

  return { subjects, flags, statistics, teachers, load }
}
