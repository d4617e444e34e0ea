import { type Call, gateway, paged, stateOf } from '../lib/gateway'
import { areas, areasBelow } from '../school/areas'
import { articleCardsOf, articlesUnder } from '../school/articles'
import { type Job, jobsOf, liveRoomsOf, pastJobsOf, roomFor } from '../school/careers'
import { id } from '../school/ids'
import {
  bookCategoriesOf,
  dailyQuotes,
  DOCUMENT_GROUPS,
  documentsOf,
  ebooksOf,
  type LibraryDocument,
} from '../school/library'

const inArea = (jobs: Job[], { query }: Call) =>
  paged(
    jobs.filter(
      ({ province, city }) =>
        (!query.province || province === query.province) && (!query.city || city === query.city),
    ),
    query,
  )

const sortedBy: Record<string, (a: LibraryDocument, b: LibraryDocument) => number> = {
  1: (a, b) => b.createTime.localeCompare(a.createTime),
  2: (a, b) => b.watchNum - a.watchNum,
  3: (a, b) => b.score - a.score,
}

export default gateway({
  getCitys: () => areas.flatMap(({ children }) => children).map(({ id, areaName }) => ({ id, areaName })),
  geoArea: ({ query }) => areasBelow(query.parentId),
  '/b/marketing/wxapp/stuAddress/getGeoArea': ({ query }) =>
    areasBelow(query.id).map(({ id, areaName }) => ({ id, areaName })),

  orgSubscribe: () => {
    const [province] = areas
    const [city] = province.children
    return {
      isSubscribe: '1',
      level: '0',
      province: province.areaName,
      provinceId: province.id,
      city: city.areaName,
      cityId: city.id,
    }
  },
  applyCount: ({ user }) => ({ applicationCount: stateOf(user, 'appliedJobs', () => [] as string[]).length }),
  isNewExpectation: ({ user }) => stateOf(user, 'jobExpectation', () => ({ isSet: false })).isSet,
  getInnerPushList: (call) => inArea(jobsOf(call.org), call),
  getPastJobList: (call) => inArea(pastJobsOf(call.org), call),

  getComCardItemMap: ({ org }) => articleCardsOf(org),
  getMatArtList: ({ org, query }) => {
    const found = articlesUnder(org, query.itemId).filter(({ title }) => title.includes(query.keyword ?? ''))
    if (query.sortType === '2') found.sort((a, b) => b.watchCount - a.watchCount)
    return paged(found, query)
  },
  getDirectBroadcastingList: ({ org, user, query }) =>
    paged(
      liveRoomsOf(org).map((room) => roomFor(user, room)),
      query,
    ),

  getCardModuleClassificationListVo: ({ org }) => bookCategoriesOf(org).map(({ id, name }) => ({ id, name })),
  getComCardItemGroup: ({ org, query }) =>
    paged(bookCategoriesOf(org).find(({ id }) => id === query.moduleId)?.columns ?? [], query),
  getEbookBanner: ({ org, query }) => {
    const at = bookCategoriesOf(org).findIndex(({ id }) => id === query.moduleId)
    return ebooksOf(org)
      .slice(at * 4, at * 4 + 2 - (at % 2))
      .map(({ id, title }) => ({
        imgUrl: `/cdn/data/img/banner/${encodeURIComponent(`听书-${title}`)}.png`,
        relation: id,
      }))
  },
  '/b/material/wxapp/matEbook/getDailyPosters': () =>
    dailyQuotes.map(([brief, title]) => ({
      title,
      brief,
      posterUrl: `/cdn/data/img/scenery/${encodeURIComponent(title)}.png`,
      relationUrl: '/pages/pageHome/pageHome',
      relationId: JSON.stringify({ index: 'job', type: 'eBook' }),
    })),

  getJobStoreGroupList: () =>
    DOCUMENT_GROUPS.map((groupName, at) => ({
      id: id('documentGroup', at + 1),
      groupName,
      iconUrl: `/cdn/data/img/tile/${encodeURIComponent(groupName)}.png`,
    })),
  getJobStore: ({ org, query }) => {
    const found = [...documentsOf(org)]
    if (query.orderByType in sortedBy) found.sort(sortedBy[query.orderByType])
    return paged(found, query)
  },
})
