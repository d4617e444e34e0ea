import type { Membership } from '../../store/types'
import type { Paged } from '../../utils/util'
import type { Path } from '../path'

/** A membership of a certain length. */
export interface MembershipOption {
  id: string
  /** months, despite the name */
  dredgeDay?: number | string
  money?: number | string
}

export interface MemberCourse {
  id: string
  coverImgUrl?: string
  name?: string
}

/** A benefit for members: a tile with two lines of text, or free courses. */
export interface MemberBenefit {
  id: string
  memberFreeType: string
  icon?: string
  total?: string
  subTotal?: string
  productVos?: MemberCourse[]
}

// Membership for learning
export const getDetailbyStuId = '/b/marketing/wxapp/memberStudent/getDetailbyStuId' as Path<{
  expireTime?: string
  memberJurisdictionVos?: MemberBenefit[]
}>
export const getMoreProduct = '/b/marketing/wxapp/memberStudent/getMoreProduct' as Path<
  Paged<{ productVo?: MemberCourse }>
>
export const getMemberInfo = '/b/marketing/wxapp/memberStudent/myMember' as Path<Membership>
export const getMyMemberByTime = '/b/marketing/wxapp/memberStudent/myMemberByTime' as Path<{
  voList?: MembershipOption[]
  expireTime?: string
}>
