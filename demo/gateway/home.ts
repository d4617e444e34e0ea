import { gateway, paged, stateOf } from '../lib/gateway'
import { articlesOf } from '../school/articles'
import { jobsOf, liveRoomsOf, roomFor } from '../school/careers'
import { id } from '../school/ids'
import { documentsOf, ebooksOf } from '../school/library'
import { bannerFor, mallOf, SOLD_AS } from '../school/mall'
import type { Org } from '../school/orgs'
import { boardsOf } from '../school/boards'
import { teachersOf } from '../school/teachers'

const itemId = (org: Org, count: number) => id(`homeItem${org.ocode}`, count)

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
  ].map(([itemType, title], at) => ({ id: itemId(org, at + 1), itemType, title, userId: '' }))

const tasks = [
  {
    title: '完成一次每日一练',
    brief: '答对 6 题以上再得 5 学币',
    isJump: '1',
    type: '4001',
    jumpUrl: '/pages/pageHome/pageHome',
  },
  {
    title: '读一篇好文',
    brief: '认真读完，得 3 学币',
    isJump: '1',
    type: '1104',
    jumpUrl: '/pages/pageHome/pageHome',
  },
  { title: '连续听课 7 天', brief: '坚持一周，得 30 学币', isJump: '0', type: '4002', jumpUrl: '' },
  {
    title: '邀请好友一起学',
    brief: '好友注册成功，得 50 学币',
    isJump: '1',
    type: '4003',
    jumpUrl: '/pages/pageHome/pageHome',
  },
].map((task, at) => ({ id: id('mission', at + 1), ...task }))

export default gateway({
  '/b/marketing/wxapp/advertisement': ({ org }) => {
    const { products } = mallOf(org)
    const flash = products.find(({ type }) => type === SOLD_AS.flash) ?? products[0]
    const toCourse = {
      relationUrl: '/pages/pageHome/pageHome',
      relationId: JSON.stringify({ index: 'course' }),
    }
    const advert = (
      frontType: string,
      name: string,
      target: { relationUrl: string; relationId: string },
    ) => ({
      frontType,
      posterUrl: `/cdn/data/img/poster/${encodeURIComponent(name)}.png`,
      iconUrl: `/cdn/data/img/sticker/${encodeURIComponent(name)}.png`,
      ...target,
    })
    return [
      advert('course', '限时秒杀', {
        relationUrl: '/pagesCourse/pages/saleDetail/saleDetail',
        relationId: JSON.stringify({ id: flash.id }),
      }),
      advert('learn', '打卡赢学币', toCourse),
      advert('learn', '老学员福利', toCourse),
    ]
  },
  getUserTypes: ({ user }) => ({ userTypes: user.isTeacher ? ['0', '2'] : ['0'] }),
  getMemberInfo: ({ query, user, school }) => {
    const isMember = user.telphone === school.accounts[0].telphone
    if (!isMember) return { state: '0' }
    return {
      state: '1',
      name: query.type === '10' ? '学习会员' : '阅读会员',
      stuName: user.stuName,
      photo: user.photo,
    }
  },

  getOrgCardItems: ({ org }) => homeItems(org),
  '/b/material/wxapp/comCardItemRelaRevision/getStuWallet/:id': ({ org }) => ({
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
  '/b/material/wxapp/comCardItemRelaRevision/getRecommendOld/:id': ({ org }) => ({
    matMarketingProductVos: mallOf(org)
      .products.filter(({ price }) => price > 0)
      .slice(0, 4)
      .map((product) => ({
        ...product,
        coverImgUrl: product.cover,
        orderNum: product.sold,
        teacherInfoVos: product.teachers,
      })),
  }),
  '/b/material/wxapp/comCardItemRelaRevision/getCommonBanners/:id': ({ org }) => ({
    commonBannerVos: mallOf(org)
      .templates.slice(0, 2)
      .map(({ categories }) => categories[0].products[0])
      .map((product) => bannerFor(product, product.name)),
  }),
  '/b/material/wxapp/comCardItemRelaRevision/getJobLives/:id': ({ org, user }) => ({
    directBroadcastingVos: liveRoomsOf(org)
      .slice(0, 4)
      .map((room) => roomFor(user, room)),
  }),
  '/b/material/wxapp/comCardItemRelaRevision/getMats/:id': ({ org }) => ({
    matList: articlesOf(org).slice(0, 3),
  }),
  '/b/material/wxapp/comCardItemRelaRevision/getPositions/:id': ({ org }) => ({
    stationCompanyVOs: jobsOf(org).slice(0, 3),
  }),
  '/b/material/wxapp/comCardItemRelaRevision/getJobStores/:id': ({ org }) => ({
    jobStoreVos: documentsOf(org).slice(0, 3),
  }),
  '/b/material/wxapp/comCardItemRelaRevision/getEbooks/:id': ({ org }) => ({
    matEbookVOs: ebooksOf(org).slice(0, 3),
  }),
  getCommonBannerByItemId: () => ({
    bannerUrl: `/cdn/data/img/banner/${encodeURIComponent('开学第一课-写给新同学的一封信')}.png`,
    relationUrl: '/pages/pageHome/pageHome',
  }),
  getAccountAllNumVo: () => ({ records: [] }),
  '/b/marketing/wxapp/accountStatement/accountStatementSum': () => ({ canWithdrawMoney: '126.50' }),
  getStuCurrentIntegral: ({ user }) => stateOf(user, 'points', () => ({ total: 320 })).total,
  getMissionCenter: ({ query }) => paged(tasks, query),

  '/p/wxapp/config/form': () => ({ feedbackFormId: id('form', 1) }),
  getWebstat: ({ org }) => ({ logo: org.logo, supportName: org.supportName }),
  addOrgEvaluation: () => null,
  '/b/marketing/wxapp/store/getActiveCourse': ({ org, user }) => {
    const [teacher] = teachersOf(org)
    return {
      orgFlag: user.anonymous ? '1' : '0',
      teacherUrl: teacher.photo,
      teacherName: teacher.name,
      position: teacher.position,
      teacherMobile: teacher.mobile,
      teacherWechatNo: teacher.wechat,
      orgUrl: org.logo,
      orgName: org.oname,
      orgMobile: org.telphone,
      orgAddress: org.address,
    }
  },
  '/b/material/wxapp/estimateSubject/getBannerList': ({ org }) =>
    mallOf(org)
      .templates.slice(0, 2)
      .map(({ categories }) => categories[0].products[0])
      .map((product) => bannerFor(product, '考后估分-今晚八点出答案')),

  getModelList: ({ org }) => boardsOf(org).map(({ id, name }) => ({ id, sname: name })),
  changeModel: ({ body, user }) => {
    user.sid = body.sid
    return null
  },
  getOrgCourseItemsBySids: ({ org }) =>
    itemsByBoard(org, (board) => [`${board}直播课`, `${board}题库`, `${board}资料`]),
  getOrgCardItemsBySids: ({ org }) => itemsByBoard(org, (board) => [`${board}招聘`, `${board}资讯`]),
  getSubjectTypeListBySids: ({ org }) => {
    const boards = boardsOf(org)
    const subjectsOf = (at: number, name: string) =>
      ['入门', '进阶'].map((level, count) => ({ dictCode: `${at}${count}`, dictName: `${name}${level}` }))
    return {
      lastSid: boards[0].id,
      lastSubjectType: '00',
      lastSubjectTypeName: `${boards[0].name}入门`,
      list: Object.fromEntries(boards.map(({ id, name }, at) => [id, [{ subList: subjectsOf(at, name) }]])),
    }
  },
  getModuleClassificationList: ({ org }) => boardsOf(org).map(({ id, name }) => ({ id, sname: name, name })),
  getClassifications: () =>
    ['招生增长', '教学服务', '团队管理'].map((name, at) => ({ id: id('college', at + 1), name })),
  getColumns: () => {
    const columns = [
      ['朋友圈文案', '活动策划', '试听课转化'],
      ['学服话术', '家长沟通', '班级运营'],
      ['新人带教', '周会模板'],
    ]
    return Object.fromEntries(
      columns.map((names, at) => [
        id('college', at + 1),
        names.map((name, count) => ({
          id: id(`collegeColumn${at}`, count + 1),
          name,
          imgUrl: `/cdn/data/img/tile/${encodeURIComponent(name)}.png`,
        })),
      ]),
    )
  },
})

function itemsByBoard(org: Org, titlesOf: (board: string) => string[]) {
  const items = boardsOf(org).map((board, boardAt) => [
    board.id,
    titlesOf(board.name).map((title, at) => ({
      id: id(`boardItem${boardAt}`, at + 1),
      title,
      sid: board.id,
    })),
  ])
  return Object.fromEntries(items) as Record<string, { id: string; title: string; sid: string }[]>
}
