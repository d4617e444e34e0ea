/*
 * Provides the query parameters with which pages are opened, keyed by path. They are taken from
 * the demo school's records, so that they refer to existing data; whole records are packed into a
 * single parameter.
 */
import { newsOf, shownNews } from '../../demo/gateway/news/records'
import { id } from '../../demo/school/ids'
import { teachersOf } from '../../demo/school/teachers'
import { pack } from '../../src/kernel_module/utils/util/record'
import { learner, org } from '../support/lesson'

const [news] = newsOf(org)
/**
 * The fields are renamed here to those that `teacherInfo` contains below.
 */
const [{ id: teacherId, name: teacherName, mobile: telphone, wechat: wechatNumber }] = teachersOf(org)

/** The query parameters that pages need to have something to show, besides those of a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesIndex/pages/dynamicDetail/dynamicDetail': { comId: news.id },
  '/pagesIndex/pages/dynamicDetail/dynamicDetailPoster': {
    item: String(pack(shownNews(org, news, learner))),
  },
  '/pagesIndex/pages/informationDetails/informationDetails': { id: id('documentzhixing', 1) },
  '/pagesIndex/pages/praiseRanking/praiseRanking': { joinId: news.id, dyType: '4' },
  '/pagesIndex/pages/seekChat/seekChat': {
    teacherInfo: String(pack({ teacherId, teacherName, telphone, wechatNumber })),
  },
}
