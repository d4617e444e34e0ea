/*
 * Supplies the content of a school's start page. getOrgCardItems returns the modules in order, and
 * the getModuleContent routes deliver what a kind of module shows, often the first few entries of
 * a longer list. Those routes have an id in their path, but getCommonBanners is the one that reads
 * it; the others depend on the school, and the live rooms also on the user.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { gateway } from '../lib/gateway'
import { dicts } from '../school/dicts'
import { commissionOf } from '../school/earnings'
import type { Org } from '../school/orgs'
import { productsOf } from '../school/products'
import { picture } from '../static/pictures'
import { jobsOf } from './careers/jobs'
import { liveRoomsOf, roomFor } from './careers/liveRooms'
import { productItem } from './mall/records'
import { bannerFor, mallOf } from './mall/shelves'
import { articlesOf } from './reading/articles'
import { bookRow, ebooksOf } from './reading/books'
import { documentsOf } from './reading/documents'
import { modulesFor, modulesOf } from './startPage/modules'

/** One product of each kind. */
const recommended = (org: Org) =>
  (['single', 'group', 'flash', 'offline'] as const).flatMap((way, at) => {
    const products = productsOf(org).filter(({ soldAs }) => soldAs === way)
    // The position picks the end of the list: single and flash (0 and 2) take the first product,
    // group and offline (1 and 3) the last. A kind without products yields an empty array, which
    // flatMap drops.
    return products.at(at % 2 ? -1 : 0) ?? []
  })

/** An advert that opens over a tab and then stays as a sticker at the edge. */
const advert = (frontType: string, name: string, relationUrl: string, relationId: object) => ({
  frontType,
  posterUrl: picture('poster', name),
  iconUrl: picture('sticker', name),
  relationUrl,
  relationId: JSON.stringify(relationId),
})

/**
 * Yields at most four banners: two fixed ones around up to two mall products. The first template
 * of each mall module is taken, two of those are kept, and the first product of the first category
 * represents each, so that category must exist and not be empty.
 */
const activities = (org: Org) => [
  {
    bannerUrl: picture('banner', '限时七天', '学习狂欢节'),
    relationType: '2009',
    relationId: '{}',
    relationUrl: $mRoutesConfig.DOUBLETWELEVE,
  },
  ...mallOf(org)
    .modules.flatMap(({ templates }) => templates.slice(0, 1))
    .slice(0, 2)
    .map(({ categories }) => categories[0].products[0])
    .map((product) => bannerFor(product, product.name)),
  {
    bannerUrl: picture('banner', '名企直播周', '护士长在线答疑'),
    relationType: '2009',
    relationId: JSON.stringify({ type: 'live' }),
    relationUrl: $mRoutesConfig.JOB_INDEX,
  },
]

/** Pictures of the school without a link. */
const views = ['自习室', '操作实训室', '图书角', '楼顶花园'].map((name) => ({
  bannerUrl: picture('article', name),
}))

export default gateway({
  getAdvertisement: ({ org }) => {
    // Needs at least one flash product in the school; with none, reading its id below throws.
    const flashSale = productsOf(org).find(({ soldAs }) => soldAs === 'flash')!
    // The learning tab has none, so that nothing covers today's lesson.
    return [advert('course', '限时秒杀', $mRoutesConfig.SALEDETAIL, { id: flashSale.id })]
  },

  // The consultant in the query affects the card modules alone; order and ids stay the same.
  getOrgCardItems: ({ org, query }) => modulesFor(org, query.virtualHandleUserId),
  'getModuleContent/getCommonBanners/:id': ({ org, params }) => {
    // An id that matches no module leaves this undefined, and the answer is then the activities.
    const module = modulesOf(org).find(({ id }) => id === params.id)
    return { commonBannerVos: module?.itemType === 'OffcialBannerRevision' ? views : activities(org) }
  },
  'getModuleContent/getRecommendOld/:id': ({ org }) => ({
    matMarketingProductVos: recommended(org).map((product) => productItem(org, product)),
  }),
  'getModuleContent/getMats/:id': ({ org }) => ({ matList: articlesOf(org).slice(0, 3) }),
  'getModuleContent/getJobLives/:id': ({ org, user }) => ({
    directBroadcastingVos: liveRoomsOf(org)
      .slice(0, 4)
      .map((room) => roomFor(user, room)),
  }),
  'getModuleContent/getPositions/:id': ({ org }) => ({
    stationCompanyVOs: jobsOf(org)
      .slice(0, 3)
      .map((job) => ({ ...job, salary: dicts.salary[job.salary as keyof typeof dicts.salary] })),
  }),
  'getModuleContent/getJobStores/:id': ({ org }) => ({ jobStoreVos: documentsOf(org).slice(0, 3) }),
  'getModuleContent/getEbooks/:id': ({ org }) => ({ matEbookVOs: ebooksOf(org).slice(0, 3).map(bookRow) }),
  'getModuleContent/getStuWallet/:id': ({ org }) => ({
    matMarketingProductVos: productsOf(org)
      .filter(({ soldAs }) => soldAs === 'distribution')
      .slice(0, 3)
      .map((product) => ({
        id: product.id,
        name: product.name,
        coverImgUrl: product.cover,
        type: product.type,
        discountNum: commissionOf(product),
      })),
  }),
  getCommonBannerByItemId: () => ({
    bannerUrl: picture('banner', '开学第一课', '写给新同学的一封信'),
    relationUrl: $mRoutesConfig.PUBLICCLASS,
  }),
})
