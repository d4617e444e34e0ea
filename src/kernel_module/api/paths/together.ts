import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { Code } from './classes'
import type { SaleDetail } from './sales'

/** A course for group purchases, with the current user's own state. */
export interface GroupSale extends SaleDetail {
  memberPrice?: number | string
  headPrice?: number | string
  /** how many members complete a group, including its leader */
  needNum?: number | string
  products?: unknown[]
  /** 20007: the user is in a group that isn't complete yet */
  joinPuzzleState?: Code
  /** whether the user leads that group */
  headStatus?: Flag
  /** whether leaders may ask friends for help */
  helperState?: Flag
  /** empty if the user hasn't asked for help yet */
  helperRecordId?: string
}

/** A course that is free once enough friends have helped. */
export interface BargainSale extends SaleDetail {
  helperType?: Code
  property?: Code
  /** 0: the user hasn't asked for help, 2: the user has the course, otherwise: the user has asked */
  activateStatus?: Code
  helperRecordId?: string
}

/** A group that buys a course together, as the current user sees it. */
export interface GroupBuy {
  /** the group's leader */
  photo?: string
  studentName?: string
  coverImgUrl?: string
  name?: string
  orderNum?: number | string
  /** the price for each member */
  headPrice?: number | string
  originalPrice?: number | string
  /** how many members complete the group, including its leader */
  needNum?: number | string
  /** when it ends, as a timestamp in milliseconds */
  leftTime?: number | string
  /** empty if there is no such group yet */
  collageId?: string
  /** 1: complete */
  puzzleState?: Code
  /** 20007: the user is a member */
  joinPuzzleState?: Code
  /** no: the user can join the group */
  isJoin?: Flag
  delivery?: Flag
  issue?: Flag
}

export interface GroupMember {
  photo?: string
  stuName?: string
  /** whether they opened the group */
  isHead?: Flag
}

/** A group in a list. */
export interface GroupProgress {
  photoList?: string[]
  /** how many members are missing */
  residueNum?: number | string
  puzzleLeftTime?: number | string
  /** "2": not complete yet */
  state?: Code
}

export interface JoinableGroup {
  id: string
  /** the group's leader */
  photo?: string
  studentName?: string
}

/** A request for friends' help, as the current user sees it. */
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
  /** whether the user is the one who asked */
  headStatus?: Flag
  /** "1": running, "2": target reached, "3": failed */
  activateStatus?: Code
  /** the unit of `target` and `complete`: "20061" and "20062" yuan, "20063" people */
  helperType?: Code
  /** whether the user has helped */
  helperStatus?: Flag
  target?: number | string
  complete?: number | string
  /** when it ends, as a timestamp in milliseconds */
  leftTime?: number | string
  collageId?: string
  /** "4": the leader can ask for a refund, "3": refunded */
  returnStatus?: Code
  helperRelationVos?: HelpReward[]
}

export interface HelpReward {
  subRelationName?: string
  /** "0": not earned yet, "1": claimed, "2": can be claimed */
  getState?: Code
  price?: number | string
  relationName?: string
  /** "VIP": a membership, otherwise a coupon */
  type?: Code
  relationId?: string
}

export interface Help {
  photo?: string
  stuName?: string
  /** how much this friend contributed */
  helperNum?: number | string
}

// Group purchases
export const getGroupSale = '/b/marketing/wxapp/puzzle/' as Path<GroupSale>
export const getPuzzleList = '/b/marketing/wxapp/puzzle/getPuzzleListByProductId' as Path<GroupProgress[]>
export const getHeadCollagePage = '/b/marketing/h5/store/activity/puzzle/getHeadCollagePage' as Path<
  Paged<JoinableGroup>
>
export const getActivityPuzzle = '/b/marketing/wxapp/puzzle/getActivityPuzzle' as Path<GroupBuy>
export const getPuzzleMembers = '/b/marketing/wxapp/puzzle/getPuzzleCollageDetail' as Path<Paged<GroupMember>>

// Help from friends, which makes a course free or refunds a group's leader
export const getFriendHelp = '/b/marketing/wxapp/helper/' as Path<BargainSale>
export const startHelp = '/b/marketing/wxapp/helper/createActivityhelper' as Path<{ id: string }>
export const getHelp = '/b/marketing/wxapp/helper/getActivityHelper' as Path<HelpRecord>
export const getHelpers = '/b/marketing/wxapp/helper/getHelperRecordDetail' as Path<Paged<Help>>
export const addHelp = '/b/marketing/wxapp/helper/addHelperNum'
export const returnHelpMoney = '/b/marketing/wxapp/helper/returnMoney'
