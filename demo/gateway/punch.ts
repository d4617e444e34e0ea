import { gateway, paged } from '../lib/gateway'
import { type Theme, themesOf } from './punch/themes'

const themeRecord = ({ id, name, cover, subjectType, days, learners }: Theme) => ({
  id,
  name,
  cover,
  subjectType,
  dayNo: days,
  learnNum: learners,
})

export default gateway({
  punchGetTheme: ({ org, query }) =>
    paged(
      themesOf(org)
        .filter(({ subjectType }) => !query.subjectType || subjectType === query.subjectType)
        .map(themeRecord),
      query,
    ),
})
