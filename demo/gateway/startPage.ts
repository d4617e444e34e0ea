import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { gateway, paged } from '../lib/gateway'
import { articlesOf } from './reading/articles'
import { jobsOf } from './careers/jobs'
import { liveRoomsOf, roomFor } from './careers/liveRooms'
import { dicts } from '../school/dicts'
import { id } from '../school/ids'
import { documentsOf, ebooksOf } from './reading/library'
import { bannerFor, mallOf, type Product, SOLD_AS, type SoldAs } from '../school/products'
import type { Org } from '../school/orgs'
import { pointsOf } from '../school/points'
import { day } from '../school/time'

/** The start page as the organisation put it together. */
const homeItems = (org: Org) =>
  [
    ['ActivityBannerRevision', '本周活动'],
    ['Recommend', '为你推荐'],
    ['MatListRevision', '新鲜好文'],
    ['JobLiveListRevision', '名企直播间'],
    ['JobListRevision', '今日内推'],
    ['actSkip', '开学第一课'],
    ['JobStoreListRevision', '资料下载'],
    ['EbookListRevision', '一起听书'],
    ['IntegralCenterRevision', '学币中心'],
    ['StuWallet', '我的钱包'],
  ].map(([itemType, title], at) => ({ id: id(`homeItem${org.ocode}`, at + 1), itemType, title, userId: '' }))

const inModule = (resource: string) => `/b/material/wxapp/comCardItemRelaRevision/${resource}/:id` as const

const picture = (kind: string, name: string) => `/cdn/data/img/${kind}/${encodeURIComponent(name)}.png`

/** One product of every kind, from the first and the last shelves in turn. */
const recommended = (org: Org) =>
  (['single', 'group', 'flash', 'offline'] satisfies SoldAs[]).flatMap((soldAs, at) => {
    const products = mallOf(org).products.filter(({ type }) => type === SOLD_AS[soldAs])
    return products.at(at % 2 ? -1 : 0) ?? []
  })

/** When a product can be bought, or a meeting is held. */
const periodOf = (type: string) =>
  ({
    [SOLD_AS.group]: { startTime: day(-3), endTime: day(11) },
    [SOLD_AS.flash]: { startTime: day(0), endTime: day(2) },
    [SOLD_AS.offline]: { startTime: day(9, '09:00'), endTime: day(9, '17:00') },
  })[type]

const activity = (org: Org, { id, type, name, cover, price, originalPrice, sold }: Product) => ({
  id,
  type,
  name,
  coverUrl: cover,
  discountPrice: price,
  originalPrice,
  orderNum: sold,
  address: type === SOLD_AS.offline ? org.address : '',
  ...periodOf(type),
})

const tasks = [
  ['读一篇好文', '认真读完，得 3 学币', '1104', $mRoutesConfig.JOB_INDEX],
  ['听一节公开课', '从头听到尾，得 10 学币', '4001', $mRoutesConfig.PUBLICCLASS],
  ['连续听课 7 天', '坚持一周，得 30 学币', '4002', ''],
  ['邀请好友一起学', '好友注册成功，得 50 学币', '4003', $mRoutesConfig.DISTRIBUTIONLIST],
].map(([title, brief, type, jumpUrl], at) => ({
  id: id('mission', at + 1),
  title,
  brief,
  type,
  jumpUrl,
  isJump: jumpUrl ? '1' : '0',
}))

export default gateway({
  getOrgCardItems: ({ org }) => homeItems(org),
  [inModule('getCommonBanners')]: ({ org }) => ({
    commonBannerVos: [
      ...mallOf(org)
        .modules.flatMap(({ templates }) => templates.slice(0, 1))
        .slice(0, 2)
        .map(({ categories }) => categories[0].products[0])
        .map((product) => bannerFor(product, product.name)),
      {
        bannerUrl: picture('banner', '名企直播周-护士长在线答疑'),
        relationType: '2009',
        relationId: JSON.stringify({ type: 'live' }),
        relationUrl: $mRoutesConfig.JOB_INDEX,
      },
    ],
  }),
  [inModule('getRecommendOld')]: ({ org }) => ({
    matMarketingProductVos: recommended(org).map((product) => activity(org, product)),
  }),
  [inModule('getMats')]: ({ org }) => ({ matList: articlesOf(org).slice(0, 3) }),
  [inModule('getJobLives')]: ({ org, user }) => ({
    directBroadcastingVos: liveRoomsOf(org)
      .slice(0, 4)
      .map((room) => roomFor(user, room)),
  }),
  [inModule('getPositions')]: ({ org }) => ({
    stationCompanyVOs: jobsOf(org)
      .slice(0, 3)
      .map((job) => ({ ...job, salary: dicts.salary[job.salary as keyof typeof dicts.salary] })),
  }),
  [inModule('getJobStores')]: ({ org }) => ({ jobStoreVos: documentsOf(org).slice(0, 3) }),
  [inModule('getEbooks')]: ({ org }) => ({ matEbookVOs: ebooksOf(org).slice(0, 3) }),
  [inModule('getStuWallet')]: ({ org }) => ({
    matMarketingProductVos: mallOf(org)
      .products.filter(({ type }) => type === SOLD_AS.distribution)
      .slice(0, 3)
      .map(({ id, name, cover, type, price }) => ({
        id,
        name,
        coverImgUrl: cover,
        type,
        discountNum: Math.round(price * 0.15),
      })),
  }),
  getCommonBannerByItemId: () => ({
    bannerUrl: picture('banner', '开学第一课-写给新同学的一封信'),
    relationUrl: $mRoutesConfig.PUBLICCLASS,
  }),

  '/b/marketing/wxapp/accountStatement/accountStatementSum': ({ user }) => ({
    canWithdrawMoney: user.anonymous ? '' : '126.50',
  }),
  getAccountAllNumVo: () => ({
    records: [
      { stuName: '何青', accountAllNum: '2680.00' },
      { stuName: '早起的阿泽', accountAllNum: '1945.50' },
      { stuName: '林小满', accountAllNum: '1312.00' },
    ],
  }),
  getStuCurrentIntegral: ({ user }) => pointsOf(user),
  getMissionCenter: ({ query }) => paged(tasks, query),
})
