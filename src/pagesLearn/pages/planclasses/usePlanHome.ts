import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId, type Path } from '@/kernel_module/api/path'
import type { PlanSubject, TileFlags } from '@/kernel_module/api/paths'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'

interface Study {
  subjects: PlanSubject[]
  flags?: TileFlags
}

/** The data of a plan class. Each part loads separately, and keeps its old content if it fails. */
export function usePlanHome(planclassesId = '') {
  const plan = { planclassesId }
  /** A link without a class opens an empty page. */
  const ask = async <T>(path: Path<T>, query?: object) => (planclassesId ? getAction(path, query) : null)

  /** If the school hasn't turned anything on, there may be no flags. Tiles without a flag show anyway. */
  const askFlags = async () =>
    planclassesId ? ((await getAction(withId(globel.getShowTitleIconFlag, planclassesId))) ?? {}) : undefined
  /** Show both at once: the one that arrives later would push the other down. */
  const study: PageContent<Study> = usePageContent(async () => {
    const [subjects, flags] = await Promise.all([
      ask(withId(globel.studentClassesSubject, planclassesId)),
      askFlags().catch(() => study.data.value?.flags),
    ])
    return { subjects: subjects ?? [], flags }
  })
  const statistics = usePageContent(() => ask(globel.getPlanclassesStatistics, plan))
  const teachers = usePageContent(() => ask(globel.getPlanclassesHeadTeacher, plan))

  return { study, statistics, teachers }
}
