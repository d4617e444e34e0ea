/*
 * Answers requests about buying a product as a group: the sale page, the lists of groups, and the
 * page and members of one group. The product or group comes from the query, and groupAsked decides
 * which group the user gets to see. The activity page and its member list both use it, so they
 * show the same group. The first member counts as the leader throughout.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { appealFor } from '../school/appeals'
import { groupOf, groupsIn, isComplete, isFilling, missing, ownGroup, sizeOf } from '../school/groups'
import { nameOf } from '../school/people'
import type { Product } from '../school/products'
import { instant } from '../school/time'
import { productAsked } from './products'
import { saleRecord } from './products/promoted'

/**
 * Sent as `joinPuzzleState` when the user belongs to a group; the other case is 0.
 */
const IS_MEMBER = 20007
/**
 * These two are the states in getPuzzleList. getActivityPuzzle reports a complete group
 * differently, as 1 or 0 in `puzzleState`.
 */
const FILLING = '2'
const COMPLETE = '3'

/** The group in the request. If nobody can join it any more, users with a group of their own get that instead. */
function groupAsked({ org, query, user }: Call, product: Product) {
  const group = groupOf(org, query.collageId)
  // Members keep seeing their group after it has stopped filling; outsiders see it while it can
  // still be joined.
  if (group && (isFilling(group) || group.members.includes(user))) return group
  // With no group of their own, users still get the closed group they asked for, or undefined if
  // the id is unknown.
  return ownGroup(org, product, user) ?? group
}

export default gateway({
  'getGroupSale/:id': (call) => {
    const { org, user } = call
    const product = productAsked(call)
    const own = ownGroup(org, product, user)
    const appeal = appealFor(org, product, user)
    // An own group counts as joined just while it is filling, whereas `headStatus` looks at
    // whichever group ownGroup returns. With no group, undefined never equals the user, so that
    // flag is no.
    return {
      ...saleRecord(call, product),
      memberPrice: product.price,
      headPrice: product.price,
      needNum: sizeOf(product),
      products: product.lessons ?? [],
      joinPuzzleState: own && isFilling(own) ? IS_MEMBER : 0,
      headStatus: flag(own?.members[0] === user),
      helperState: flag(!!product.help),
      helperRecordId: appeal?.id ?? '',
    }
  },
  // Groups that are neither filling nor complete are left out.
  getPuzzleList: ({ org, query }) =>
    groupsIn(org)
      .filter((group) => group.product.id === query.productId && (isFilling(group) || isComplete(group)))
      .map((group) => ({
        photoList: group.members.map(({ photo }) => photo),
        residueNum: missing(group),
        puzzleLeftTime: instant(group.endTime),
        state: isComplete(group) ? COMPLETE : FILLING,
      })),
  getHeadCollagePage: ({ org, query, user }) => {
    // Groups the user is already in are excluded. The leader is read from the first member, so a
    // group must never be empty.
    const joinable = groupsIn(org).filter(
      (group) => group.product.id === query.productId && isFilling(group) && !group.members.includes(user),
    )
    return paged(
      joinable.map(({ id, members: [leader] }) => ({ id, photo: leader.photo, studentName: nameOf(leader) })),
      query,
    )
  },

  getActivityPuzzle: (call) => {
    const product = productAsked(call)
    const group = groupAsked(call, product)
    const isOwn = !!group?.members.includes(call.user)
    // A complete group has no deadline any more.
    const end = group && !isComplete(group) ? group.endTime : product.period?.endTime
    // Without a group, the user would lead a new one.
    const leader = group?.members[0] ?? call.user
    // `isJoin` is no in one case alone: the group is filling and the user is not in it. Having no
    // group, a closed group or a place in the group all give yes.
    return {
      photo: leader.photo,
      studentName: nameOf(leader),
      name: product.name,
      coverImgUrl: product.cover,
      orderNum: product.sold,
      headPrice: product.price,
      originalPrice: product.originalPrice,
      needNum: sizeOf(product),
      leftTime: end && instant(end),
      collageId: group?.id ?? '',
      puzzleState: group && isComplete(group) ? 1 : 0,
      joinPuzzleState: isOwn ? IS_MEMBER : 0,
      isJoin: flag(!group || !isFilling(group) || isOwn),
    }
  },
  getPuzzleMembers: (call) => {
    // A missing group gives an empty page instead of an error.
    const members = (groupAsked(call, productAsked(call))?.members ?? []).map((member, at) => ({
      photo: member.photo,
      stuName: nameOf(member),
      isHead: flag(at === 0),
    }))
    return paged(members, call.query)
  },
})
