/*
 * Builds a map from page routes to query parameters once, at import, from the demo data of one
 * learner. The ids come from the first theme, the first listed day and the first achievement, so
 * the demo data must contain each of them or the import fails.
 */
import { pack } from '../../src/kernel_module/utils/util/record'
import { achievementsOf, daysOf } from '../../demo/gateway/punch/checkIns'
import { themesOf } from '../../demo/gateway/punch/themes'
import { learner, org } from '../support/lesson'

const [theme] = themesOf(org)
const [{ task }] = daysOf(org, learner, theme)
const { id, name } = achievementsOf(org, learner)[0]
/**
 * Shared by the pages that need both a theme and one of its tasks.
 */
const asked = { themeId: theme.id, punchId: task.id }

/** The query parameters that pages need to have something to show. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesPunch/pages/achievement/modules/certificate/certificate': { item: String(pack({ id, name })) },
  '/pagesPunch/pages/answerDetail/answerDetail': { ...asked, obsUrl: `/cdn/data/punch/${task.id}.o` },
  '/pagesPunch/pages/answerResult/answerResult': asked,
  '/pagesPunch/pages/punchCalendar/punchCalendar': { themeId: theme.id },
  '/pagesPunch/pages/punchDetail/punchDetail': { themeId: theme.id },
  '/pagesPunch/pages/punchList/planclassesPunchList': { themeId: theme.id },
  '/pagesPunch/pages/punchLst/planclassesPunchList': { themeId: theme.id },
  '/pagesPunch/pages/rankList/rankList': asked,
}
