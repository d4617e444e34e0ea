import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { Code } from './classes'
import type { SaleDetail } from './sales'

/** A course that groups buy, and how whoever asks stands to it. */
export interface GroupSale extends SaleDetail {
  memberPrice?: number | string
  headPrice?: number | string
  /** members that complete a group, the leader among them */
  needNum?: number | string
  products?: unknown[]
  /** 20007: in a group that is still filling */
  joinPuzzleState?: Code
  /** its leader */
  headStatus?: Flag
  /** leaders may ask friends for help */
  helperState?: Flag
  /** empty where nobody has been asked yet */
  helperRecordId?: string
}

/** A course that is free for whom enough friends help. */
export interface BargainSale extends SaleDetail {
  helperType?: Code
  property?: Code
  /** 0: the learner has not asked for help, 2: has the course, anything else: has asked */
  activateStatus?: Code
  helperRecordId?: string
}

/** A group that buys one course together, as whoever asks stands to it. */
export interface GroupBuy {
  /** who leads it */
  photo?: string
  studentName?: string
  coverImgUrl?: string
  name?: string
  orderNum?: number | string
  /** what each member pays */
  headPrice?: number | string
  originalPrice?: number | string
  /** members that complete it, the leader among them */
  needNum?: number | string
  /** its end as an instant, in milliseconds */
  leftTime?: number | string
  /** empty where there is no such group yet */
  collageId?: string
  /** 1: complete */
  puzzleState?: Code
  /** 20007: who asks is one of its members */
  joinPuzzleState?: Code
  /** no: there is a group to join */
  isJoin?: Flag
  delivery?: Flag
  issue?: Flag
}

export interface GroupMember {
  photo?: string
  stuName?: string
  /** opened the group */
  isHead?: Flag
}

/** A group as a list shows it. */
export interface GroupProgress {
  photoList?: string[]
  /** members still missing */
  residueNum?: number | string
  puzzleLeftTime?: number | string
  /** "2": still filling */
  state?: Code
}

export interface JoinableGroup {
  id: string
  /** who leads it */
  photo?: string
  studentName?: string
}

/** What friends help somebody with, as whoever asks stands to it. */
export interface HelpRecord {
  id: string
  type?: Code
  domain?: Code
  name?: string
  coverImgUrl?: string
  originalPrice?: number | string
  orderNum?: number | string
  /** who asked for help */
  photo?: string
  initiatorName?: string
  /** who asks is the one who is helped */
  headStatus?: Flag
  /** "1" running, "2" the target is reached, "3" failed */
  activateStatus?: Code
  /** what `target` and `complete` count: "20061" and "20062" yuan, "20063" people */
  helperType?: Code
  /** who asks has helped */
  helperStatus?: Flag
  target?: number | string
  complete?: number | string
  /** its end as an instant, in milliseconds */
  leftTime?: number | string
  collageId?: string
  /** "4": the leader can ask for the money, "3": it has been paid back */
  returnStatus?: Code
  helperRelationVos?: HelpReward[]
}

export interface HelpReward {
  subRelationName?: string
  /** "0" not yet earned, "1" claimed, "2" can be claimed */
  getState?: Code
  price?: number | string
  relationName?: string
  /** "VIP": a membership; anything else is a coupon */
  type?: Code
  relationId?: string
}

export interface Help {
  photo?: string
  stuName?: string
  /** what it added */
  helperNum?: number | string
}

// Groups that buy together
export const getGroupSale = '/b/marketing/wxapp/puzzle/' as Path<GroupSale>
export const getPuzzleList = '/b/marketing/wxapp/puzzle/getPuzzleListByProductId' as Path<GroupProgress[]>
export const getHeadCollagePage = '/b/marketing/h5/store/activity/puzzle/getHeadCollagePage' as Path<
  Paged<JoinableGroup>
>
export const getActivityPuzzle = '/b/marketing/wxapp/puzzle/getActivityPuzzle' as Path<GroupBuy>
export const getPuzzleMembers = '/b/marketing/wxapp/puzzle/getPuzzleCollageDetail' as Path<Paged<GroupMember>>

// Friends who help until a course is free, or a leader's money comes back
export const getFriendHelp = '/b/marketing/wxapp/helper/' as Path<BargainSale>
export const startHelp = '/b/marketing/wxapp/helper/createActivityhelper' as Path<{ id: string }>
export const getHelp = '/b/marketing/wxapp/helper/getActivityHelper' as Path<HelpRecord>
export const getHelpers = '/b/marketing/wxapp/helper/getHelperRecordDetail' as Path<Paged<Help>>
export const addHelp = '/b/marketing/wxapp/helper/addHelperNum'
export const returnHelpMoney = '/b/marketing/wxapp/helper/returnMoney'
