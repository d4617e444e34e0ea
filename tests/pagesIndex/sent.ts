/*
 * Describes one submission as data: the page to open, how the text is filled in and sent, the
 * request path, and the texts that go with it.
 */
import { newsOf } from '../../demo/gateway/news/records'
import { globel } from '../support/app'
import { org } from '../support/lesson'
import type { Sent } from '../support/sent'

/** Submissions from these pages. */
export const sent: Record<string, Sent> = {
  'a comment on news': {
    open: (app) => app.open('/pagesIndex/pages/dynamicDetail/dynamicDetail', { comId: newsOf(org)[1].id }),
    fill: (app) => app.top.getByLabel('评论').fill('下周轮到我跟岗！'),
    send: (app) => app.top.getByLabel('评论').press('Enter'),
    path: globel.addOrgEvaluation,
    reads: '下周轮到我跟岗！',
    readsAgain: '下周轮到我跟岗！',
  },
}
