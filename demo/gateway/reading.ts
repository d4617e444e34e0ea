/*
 * Answers requests for article categories, article lists and daily quotes. A list is narrowed by
 * category and title, then sorted if asked, and only then cut into pages.
 */
import { gateway, paged } from '../lib/gateway'
import { picture } from '../static/pictures'
import { articleCardsOf, articlesUnder } from './reading/articles'
import { dailyQuotes } from './reading/quotes'

export default gateway({
  getComCardItemMap: ({ org }) => articleCardsOf(org),
  getMatArtList: ({ org, query }) => {
    const found = articlesUnder(org, query.itemId).filter(({ title }) => title.includes(query.keyword ?? ''))
    // Sorting in place is fine here, because filter has already made a new array.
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
})
