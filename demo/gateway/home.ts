/*
 * Supplies the start pages with adverts, banners, contact details, membership and the boards,
 * subjects and columns to choose from. Replies are put together from the org's mall, boards and
 * teachers or from fixed names, and picture addresses carry the name to be shown. Lists that
 * belong together are linked by ids made from positions, so their order matters. changeModel is
 * the handler that writes: it keeps the chosen board on the user.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { gateway } from '../lib/gateway'
import { articleCardsOf } from './reading/articles'
import { id } from '../school/ids'
import { bannerFor, mallOf, SOLD_AS } from '../school/products'
import type { Org } from '../school/orgs'
import { boardsOf } from '../school/boards'
import { teachersOf } from '../school/teachers'

export default gateway({
  '/b/marketing/wxapp/advertisement': ({ org }) => {
    const { products } = mallOf(org)
    // Falls back to the first product when there is no flash sale. The mall needs at least one
    // product, since its id is read below.
    const flash = products.find(({ type }) => type === SOLD_AS.flash) ?? products[0]
    const toCourse = {
      relationUrl: '/pages/pageHome/pageHome',
      relationId: JSON.stringify({ index: 'course' }),
    }
    // The names are Chinese text used as a path segment, so they are encoded. `relationId` is JSON
    // text, not an object, in all three adverts.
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
        relationUrl: $mRoutesConfig.SALEDETAIL,
        relationId: JSON.stringify({ id: flash.id }),
      }),
      advert('learn', '打卡赢学币', toCourse),
      advert('learn', '老学员福利', toCourse),
    ]
  },
  // Teachers get their type in addition to the common one, not instead of it.
  getUserTypes: ({ user }) => ({ userTypes: user.isTeacher ? ['0', '2'] : ['0'] }),
  getMemberInfo: ({ query, user, school }) => {
    // Membership goes by phone number: the user whose number equals that of the school's first
    // account is the member, and others get just the state.
    const isMember = user.telphone === school.accounts[0].telphone
    if (!isMember) return { state: '0' }
    return {
      state: '1',
      name: query.type === '10' ? '学习会员' : '阅读会员',
      stuName: user.stuName,
      photo: user.photo,
    }
  },

  '/p/wxapp/config/form': () => ({ feedbackFormId: id('form', 1) }),
  getWebstat: ({ org }) => ({
    logo: `/cdn/data/img/sign/${org.ocode}-${org.oname}.png`,
    supportName: org.supportName,
  }),
  addOrgEvaluation: () => null,
  '/b/marketing/wxapp/store/getActiveCourse': ({ org, user }) => {
    // Takes the org's first teacher, so the list must not be empty.
    const [teacher] = teachersOf(org)
    return {
      orgFlag: !!user.anonymous,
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
    // The choice sits on the user object itself, so later requests by the same user can see it.
    user.sid = body.sid
    return null
  },
  getOrgCourseItemsBySids: ({ org }) =>
    itemsByBoard(org, (board) => [`${board}直播课`, `${board}题库`, `${board}资料`]),
  getOrgCardItemsBySids: ({ org }) => articleCardsOf(org),
  getSubjectTypeListBySids: ({ org }) => {
    const boards = boardsOf(org)
    // The code joins the board's position and the level's position: the second board's first level
    // is "10". The `lastSubjectType` "00" below is thus the first board's first level and has to
    // match its name.
    const subjectsOf = (at: number, name: string) =>
      ['入门', '进阶'].map((level, count) => ({ dictCode: `${at}${count}`, dictName: `${name}${level}` }))
    // Needs at least one board, as the first one serves as the last choice.
    return {
      lastSid: boards[0].id,
      lastSubjectType: '00',
      lastSubjectTypeName: `${boards[0].name}入门`,
      list: Object.fromEntries(boards.map(({ id, name }, at) => [id, [{ subList: subjectsOf(at, name) }]])),
    }
  },
  // The name is sent under two keys, unlike in getModelList.
  getModuleClassificationList: ({ org }) => boardsOf(org).map(({ id, name }) => ({ id, sname: name, name })),
  getClassifications: () =>
    ['招生增长', '教学服务', '团队管理'].map((name, at) => ({ id: id('college', at + 1), name })),
  getColumns: () => {
    // One row per category of getClassifications, in the same order. Both sides build the key as
    // id('college', position + 1), so adding or moving a category means changing both lists.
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

/**
 * The result is keyed by board id, while item ids use the board's position: the second board's
 * first item is id('boardItem1', 1).
 */
function itemsByBoard(org: Org, titlesOf: (board: string) => string[]) {
  const items = boardsOf(org).map((board, boardAt) => [
    board.id,
    titlesOf(board.name).map((title, at) => ({
      id: id(`boardItem${boardAt}`, at + 1),
      title,
      sid: board.id,
    })),
  ])
  // The rows are inferred as arrays, not as key and value pairs, so fromEntries returns `any` and
  // the cast restores the shape.
  return Object.fromEntries(items) as Record<string, { id: string; title: string; sid: string }[]>
}
