import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId, type Path } from '@/kernel_module/api/path'
import type { PlanSubject, TileFlags } from '@/kernel_module/api/paths'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'

interface Study {
  subjects: PlanSubject[]
  flags?: TileFlags
}

/** What the gateway knows of one plan class. Each answer fills its own part; one that fails leaves it as it was. */
export function usePlanHome(planclassesId = '') {
  const plan = { planclassesId }
  /** Opened by a link to no class in particular, the page has nothing to ask for. */
  const ask = async <T>(path: Path<T>, query?: object) => (planclassesId ? getAction(path, query) : null)

  /** Where nothing has been switched on there may be no flags; the tiles without one are there all the same. */
  const askFlags = async () =>
    planclassesId ? ((await getAction(withId(globel.getShowTitleIconFlag, planclassesId))) ?? {}) : undefined
  /** Both at once: what came second would push the other down. */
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
