import { daysOf } from '../../demo/gateway/punch/checkIns'
import { themesOf } from '../../demo/gateway/punch/themes'
import { globel } from '../support/app'
import { learner, org } from '../support/lesson'
import type { Sent } from '../support/sent'

const [theme] = themesOf(org)
const [record] = daysOf(org, learner, theme)

/** What is sent from these pages. */
export const sent: Record<string, Sent> = {
  'a comment on a check-in': {
    as: 'learner2',
    open: (app) => app.open('/pagesPunch/pages/punchComment/punchComment', { recordId: record.id }),
    fill: (app) => app.top.getByRole('textbox').fill('连着三周了，真厉害'),
    send: '发布',
    path: globel.punchComment,
    reads: '发布成功',
    readsWhenLost: '评论可能已经发布',
    readsAgain: '评论可能已经发布',
  },
}
