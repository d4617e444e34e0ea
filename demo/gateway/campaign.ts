/** A campaign page. Its blocks show what the school already has, each below its own banner. */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import type { CampaignBanner } from '../../src/kernel_module/api/paths'
import { type Call, gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { dicts } from '../school/dicts'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { pointGoodsOf } from '../school/pointGoods'
import { type Product, productsOf } from '../school/products'
import { picture } from '../static/pictures'
import { jobsOf } from './careers/jobs'
import { liveRoomsOf, roomFor } from './careers/liveRooms'
import { goodRecord } from './points'
import { ebooksOf } from './reading/books'

/**
 * One section of the page. The app first gets the sections' ids, types and titles, and a section's
 * id later leads back to its products.
 */
interface Block {
  id: string
  itemType: string
  title: string
  /** Only products that are sold singly: the campaign's cards open no other product page. */
  products: Product[]
}

/**
 * The order counts: blocksOf puts a block of courses after each of these as long as there are any.
 */
const fixed = [
  { itemType: 'ActivityBanner', title: '本期活动' },
  { itemType: 'JobList', title: '热招职位' },
  { itemType: 'JobLiveList', title: '名企直播' },
  { itemType: 'EbookList', title: '通勤听书' },
  { itemType: 'IntegralList', title: '学币好礼' },
]

/** The blocks with each field of study's products come between the other blocks. */
const blocksOf = kept((org: Org): Block[] => {
  const single = productsOf(org).filter(({ soldAs }) => soldAs === 'single')
  // The set keeps the order in which the fields of study first appear among the products, and
  // gives each one block.
  const courses = [...new Set(single.map(({ board }) => board))].map((board) => ({
    itemType: 'ProductList',
    title: `${board}好课`,
    products: single.filter((product) => product.board === board),
  }))
  // With two fields of study, the order is banner, first courses, jobs, second courses, live
  // rooms, books, goods. When the courses run out, slice gives an empty list and nothing is put
  // in. As there are five fixed blocks, at most five fields of study get one.
  const all = fixed.flatMap((block, at) => [{ ...block, products: [] }, ...courses.slice(at, at + 1)])
  // Numbered only now, so that the ids follow the final order and course blocks don't share ids
  // with the fixed ones.
  return all.map((block, at) => ({ ...block, id: id(`campaign${org.ocode}`, at + 1) }))
})

/**
 * Only finds blocks of the caller's own school. Fixed blocks are found too, with an empty list of
 * products.
 */
const blockAsked = ({ org, params, fail }: Call): Block =>
  blocksOf(org).find(({ id }) => id === params.id) ?? fail(0, '活动已下架')

/**
 * Content codes for a banner's estimateId. They tell what kind of thing its relationId names, so
 * the two must be chosen together.
 */
const COURSE = '2001'
const BOOK = '2002'
const GOOD = '2003'
const JOB = '2004'

/**
 * Links to content by its code and id, so that no page address is needed.
 */
const banner = (estimateId: string, relationId: string, slogan: string): CampaignBanner => ({
  bannerUrl: picture('banner', '学习狂欢节', slogan),
  estimateId,
  relationId,
})

/** A banner that links to a page by its address, for pages that have no content code. */
const linked = (relationUrl: string, slogan: string): CampaignBanner => ({
  bannerUrl: picture('banner', '学习狂欢节', slogan),
  relationUrl,
})

/**
 * The school must have at least one product that is sold singly and one good for points, as their
 * ids are read without a check. The offline meeting may be missing; then its banner is left out.
 */
function activities(org: Org): CampaignBanner[] {
  const [course] = productsOf(org).filter(({ soldAs }) => soldAs === 'single')
  const [good] = pointGoodsOf(org)
  const meeting = productsOf(org).find(({ soldAs }) => soldAs === 'offline')
  return [
    banner(COURSE, course.id, course.name),
    banner(GOOD, good.id, '学币兑好礼'),
    ...(meeting ? [linked(`${$mRoutesConfig.PRODUCTdETAILS}?id=${meeting.id}`, meeting.name)] : []),
  ]
}

export default gateway({
  // Leaves out the products, which the app asks for block by block.
  comCardItemHomeList: ({ org }) => blocksOf(org).map(({ id, itemType, title }) => ({ id, itemType, title })),
  'getCommonBanners/:id': ({ org }) => ({ commonBannerVos: activities(org) }),
  'getProducts/:id': (call) => {
    // The last product gives the banner. For a block without products, slice(-1) is empty, so
    // there's no banner either.
    const { products } = blockAsked(call)
    return {
      commonBannerVos: products.slice(-1).map(({ id, name }) => banner(COURSE, id, name)),
      matMarketingProductVos: products.map(({ id, name, cover, price, sold }) => ({
        id,
        name,
        coverImgUrl: cover,
        discountPrice: price,
        orderNum: sold,
      })),
    }
  },
  'getPositions/:id': ({ org }) => {
    // The first of up to four jobs gives the banner. A job stores its salary as a code of the
    // dictionary, and the answer replaces that with the dictionary's entry.
    const jobs = jobsOf(org).slice(0, 4)
    return {
      commonBannerVos: jobs.slice(0, 1).map(({ stationId, jobName }) => banner(JOB, stationId, jobName)),
      stationCompanyVOs: jobs.map((job) => ({
        ...job,
        salary: dicts.salary[job.salary as keyof typeof dicts.salary],
      })),
    }
  },
  'getJobLiveList/:id': ({ org, user }) => ({
    directBroadcastingVos: liveRoomsOf(org)
      .slice(0, 4)
      .map((room) => roomFor(user, room)),
  }),
  'getEbooks/:id': ({ org }) => {
    // Here the banner shows the last of the chosen books, not the first.
    const books = ebooksOf(org).slice(0, 4)
    return {
      commonBannerVos: books.slice(-1).map(({ id, title }) => banner(BOOK, id, title)),
      matEbookVOs: books,
    }
  },
  'getIntegralGoods/:id': ({ org, user }) => ({
    commonBannerVos: [],
    integralGoodVOS: pointGoodsOf(org)
      .slice(0, 10)
      .map((good) => goodRecord(user, good)),
  }),
})
