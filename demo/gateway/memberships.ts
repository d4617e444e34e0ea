/*
 * Answers requests about memberships: whether one is running, what can be bought, and which
 * benefits a learning membership brings. Benefit ids link two of the calls. getDetailbyStuId sends
 * them out with a short preview of courses, and getMoreProduct builds the same list again to find
 * the full set behind an id.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { isRunning, memberCoursesOf, membershipsOf } from '../school/memberships'
import { membershipOptionsOf } from '../school/membershipSales'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import type { Product } from '../school/products'
import { shown } from '../school/time'
import { picture } from '../static/pictures'

const READING = '10'

const courseRecord = ({ id, name, cover }: Product) => ({ id, name, coverImgUrl: cover })

/** Free courses for members, by benefit: a selection, and all of them. */
const courseBenefits = (org: Org) => {
  const courses = memberCoursesOf(org)
  // The id comes from the position: 1 is the selection, 2 the full list. Swapping them would make
  // known ids open the other list.
  return [courses.slice(0, 3), courses].map((own, at) => ({ id: id('memberCourses', at + 1), courses: own }))
}

/**
 * Icon benefits come first, then the course benefits. The preview limit of six only shortens the
 * full list, as the selection has three courses at most.
 */
const benefits = ({ org }: Call) => [
  ...[
    ['精品课', `${memberCoursesOf(org).length} 门小课`, '免费激活'],
    ['学习计划', '学习计划', '激活即加入'],
    ['错题练习', '错题练习', '不限次数'],
  ].map(([icon, total, subTotal], at) => ({
    id: id('memberIcon', at + 1),
    memberFreeType: 'free_icon',
    icon: picture('tile', icon),
    total,
    subTotal,
  })),
  ...courseBenefits(org).map(({ id, courses }) => ({
    id,
    memberFreeType: 'free_subject',
    productVos: courses.slice(0, 6).map(courseRecord),
  })),
]

export default gateway({
  getMemberInfo: ({ query, user }) => {
    const isReading = query.type === READING
    const membership = membershipsOf(user)[isReading ? 'reading' : 'learning']
    // A missing or ended membership answers with the state alone, without id or name.
    if (!isRunning(membership)) return { state: flag(false) }
    return {
      id: membership.id,
      state: flag(true),
      name: isReading ? '听书会员' : '学习会员',
      stuName: user.stuName,
      photo: user.photo,
    }
  },
  getMyMemberByTime: ({ org, user }) => {
    const { learning } = membershipsOf(user)
    return {
      voList: membershipOptionsOf(org).map(({ id, months, price }) => ({
        id,
        dredgeDay: months,
        money: price,
      })),
      expireTime: isRunning(learning) ? shown(learning.expireTime) : undefined,
    }
  },
  getDetailbyStuId: (call) => {
    const { learning } = membershipsOf(call.user)
    // The id must be that of the user's own learning membership; a reading membership's id fails
    // here.
    if (!learning || learning.id !== call.query.id) return call.fail(0, '会员已失效')
    return { expireTime: shown(learning.expireTime), memberJurisdictionVos: benefits(call) }
  },
  getMoreProduct: ({ org, query }) => {
    // Only course benefits are searched. An unknown id gives an empty page, not an error.
    const asked = courseBenefits(org).find(({ id }) => id === query.jurisdictionId)
    return paged(
      (asked?.courses ?? []).map((course) => ({ productVo: courseRecord(course) })),
      query,
    )
  },
})
