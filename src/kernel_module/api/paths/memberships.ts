import type { Membership } from '../../store/types'
import type { Paged } from '../../utils/util'
import type { Path } from '../path'

/** So many months for so much. */
export interface MembershipOption {
  id: string
  /** months, whatever it is called */
  dredgeDay?: number | string
  money?: number | string
}

export interface MemberCourse {
  id: string
  coverImgUrl?: string
  name?: string
}

/** Something that members have: a tile with two lines of text, or courses for nothing. */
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
