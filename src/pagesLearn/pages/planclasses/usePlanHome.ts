import type { ClassCardRecord } from '@/components/class-list/openClass'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pageContent'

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

interface Study {
  subjects: PlanSubject[]
  flags?: TileFlags | null
}

/** What the gateway knows of one plan class. Each answer fills its own part; one that fails leaves it as it was. */
export function usePlanHome(planclassesId = '') {
  const plan = { planclassesId }
  /** Opened by a link to no class in particular, the page has nothing to ask for. */
  const ask = async <T>(path: string, query?: object) =>
    planclassesId ? getAction<T | null>(path, query, true) : null

  const askFlags = () => ask<TileFlags>(`/b/classes/wxapp/classes/ShowTitleIconFlag/${planclassesId}`)
  /** Both at once: what came second would push the other down. */
  const study: PageContent<Study> = usePageContent(async () => {
    const [subjects, flags] = await Promise.all([
      ask<PlanSubject[]>(globel.studentClassesSubject + planclassesId),
      askFlags().catch(() => study.data.value?.flags),
    ])
    return { subjects: subjects ?? [], flags }
  })
  const statistics = usePageContent(() =>
    ask<StudyStatistics>('/b/classes/wxapp/studentPlanclasses/statistics', plan),
  )
  const teachers = usePageContent(() => ask<HeadTeacher[]>(globel.getPlanclassesHeadTeacher, plan))

  const load = () => Promise.all([study, statistics, teachers].map((part) => part.refresh()))

  return { study, statistics, teachers, load }
}
