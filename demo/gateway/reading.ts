import { gateway, paged } from '../lib/gateway'
import { id } from '../school/ids'
import { picture } from '../static/pictures'
import { articleCardsOf, articlesUnder } from './reading/articles'
import { DOCUMENT_GROUPS, documentsOf, type LibraryDocument } from './reading/documents'
import { dailyQuotes } from './reading/quotes'

const sortedBy: Record<string, (a: LibraryDocument, b: LibraryDocument) => number> = {
  1: (a, b) => b.createTime.localeCompare(a.createTime),
  2: (a, b) => b.watchNum - a.watchNum,
  3: (a, b) => b.score - a.score,
}

export default gateway({
  getComCardItemMap: ({ org }) => articleCardsOf(org),
  getMatArtList: ({ org, query }) => {
    const found = articlesUnder(org, query.itemId).filter(({ title }) => title.includes(query.keyword ?? ''))
    if (query.sortType === '2') found.sort((a, b) => b.watchCount - a.watchCount)
    return paged(found, query)
  },

  getDailyPosters: () =>
    dailyQuotes.map(({ text, scenery }) => ({
      title: scenery,
      brief: text,
      posterUrl: picture('scenery', scenery),
      relationUrl: '/pages/pageHome/pageHome',
      relationId: JSON.stringify({ index: 'job', type: 'eBook' }),
    })),

  getJobStoreGroupList: () =>
    DOCUMENT_GROUPS.map((groupName, at) => ({
      id: id('documentGroup', at + 1),
      groupName,
      iconUrl: picture('tile', groupName),
    })),
  getJobStore: ({ org, query }) => {
    const found = [...documentsOf(org)]
    if (query.orderByType in sortedBy) found.sort(sortedBy[query.orderByType])
    return paged(found, query)
  },
})
