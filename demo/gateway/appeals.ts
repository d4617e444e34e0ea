/*
 * Runs appeals, in which a learner asks others to help with a product. An appeal is started for a
 * product and a user, then found by its id when others look at it or help. Its state and the state
 * of its rewards aren't stored in the answers but worked out from the appeal at each request.
 * Amounts pass through one conversion, because some appeals count people and others money.
 */
import type { HelpReward } from '../../src/kernel_module/api/paths'
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import {
  type Appeal,
  appealFor,
  appealNamed,
  countsMoney,
  hasHelped,
  help,
  isOpen,
  isReached,
  ledGroup,
  reached,
  startAppeal,
  targetOfAppeal,
} from '../school/appeals'
import { couponsIn, FOR_ANY_ORDER, holds } from '../school/coupons'
import { hasFetchedPrize, membershipOptionsOf } from '../school/membershipSales'
import { type Product, productOf } from '../school/products'
import type { RewardSeed } from '../school/products/seeds'
import { instant, stateOfSlot } from '../school/time'
import { productAsked } from './products'
import { saleRecord } from './products/promoted'
import { nameOf } from '../school/people'

const YUAN = '20061'
const PEOPLE = '20063'

const asked = ({ org, query, fail }: Call): Appeal => appealNamed(org, query.id) ?? fail(0, '助力活动不存在')

/** In the unit that the app shows: people or yuan. */
const shown = (appeal: Appeal, worth: number) => (countsMoney(appeal) ? worth / 100 : worth)

/**
 * Reaching the target comes first: such an appeal is "2" whether or not it's still open. "3" means
 * that it closed without getting there.
 */
const stateOf = (appeal: Appeal) => {
  if (isReached(appeal)) return '2'
  return isOpen(appeal) ? '1' : '3'
}

/**
 * A reward is a coupon of the school if one has the seed's name, otherwise a membership. With 10
 * likes needed, 9 give state "0"; from 10 on, it's "2" until the starter holds the coupon or has
 * fetched the membership, then "1".
 */
function reward(appeal: Appeal, { likes, coupon: name }: RewardSeed): HelpReward {
  const { org, starter } = appeal
  const coupon = couponsIn(org).find((one) => one.name === name)
  const isClaimed = coupon ? holds(starter, coupon) : hasFetchedPrize(starter)
  const claimable = isClaimed ? '1' : '2'
  return {
    subRelationName: `集满 ${likes} 个赞`,
    getState: reached(appeal) < likes ? '0' : claimable,
    price: coupon?.discountPrice ?? membershipOptionsOf(org)[0].price,
    relationName: coupon?.name ?? '学习会员',
    type: coupon ? FOR_ANY_ORDER : 'VIP',
    relationId: coupon?.id,
  }
}

export default gateway({
  'getFriendHelp/:id': (call) => {
    const product = productAsked(call)
    // Looks for this user's own appeal for the product. Without one, the status is 0 and the
    // record id empty. The status is a number here, but text in getHelp.
    const appeal = appealFor(call.org, product, call.user)
    return {
      ...saleRecord(call, product),
      helperType: product.help?.unit === 'yuan' ? YUAN : PEOPLE,
      property: '1',
      activateStatus: appeal ? Number(stateOf(appeal)) : 0,
      helperRecordId: appeal?.id ?? '',
    }
  },
  startHelp: ({ org, query, user, fail }) => {
    const product: Product = productOf(org, query.productId) ?? fail(0, '活动已下架')
    const known = appealFor(org, product, user)
    // Comes before the other checks, so asking again leads to the existing appeal even when a new
    // one could no longer start.
    if (known) return { id: known.id }
    if (!user.registered) return fail(0, '请先登录')
    // Products without a period can start an appeal at any time.
    if (product.period && stateOfSlot(product.period) !== 1) return fail(0, '不在活动时间内')
    if (product.soldAs === 'group' && !ledGroup(org, product, user))
      return fail(0, '拼团中的团长才能邀请好友助力')
    return { id: startAppeal(org, product, user).id }
  },
  getHelp: (call) => {
    const appeal = asked(call)
    const { id, org, starter, product, endTime, isPaidBack } = appeal
    // Compares the user objects themselves, not their ids.
    const isOwn = starter === call.user
    return {
      id,
      type: product.type,
      domain: product.board,
      name: product.name,
      coverImgUrl: product.cover,
      originalPrice: product.originalPrice,
      orderNum: product.sold,
      photo: starter.photo,
      initiatorName: nameOf(starter),
      headStatus: flag(isOwn),
      activateStatus: stateOf(appeal),
      helperType: countsMoney(appeal) ? YUAN : PEOPLE,
      helperStatus: flag(hasHelped(appeal, call.user)),
      target: shown(appeal, targetOfAppeal(appeal)),
      complete: shown(appeal, reached(appeal)),
      leftTime: instant(endTime),
      collageId: ledGroup(org, product, starter)?.id ?? '',
      returnStatus: isPaidBack ? '3' : '4',
      // Only the learner who started it can take the rewards.
      helperRelationVos: isOwn ? product.rewards?.map((one) => reward(appeal, one)) : undefined,
    }
  },
  getHelpers: (call) => {
    const appeal = asked(call)
    // In an appeal that counts money, a worth of 250 is shown as 2.5. Otherwise it stays as it is.
    const helps = appeal.helps.map(({ by, worth }) => ({
      photo: by.photo,
      stuName: nameOf(by),
      helperNum: shown(appeal, worth),
    }))
    return paged(helps, call.query)
  },
  addHelp: (call) => {
    const { user, fail } = call
    const appeal = asked(call)
    if (!user.registered) return fail(0, '请先登录')
    if (appeal.starter === user) return fail(0, '不能为自己助力')
    if (hasHelped(appeal, user)) return fail(0, '您已经助力过了')
    // Checked last, so someone who has already helped is told that, even after the appeal has
    // closed.
    if (!isOpen(appeal)) return fail(0, '助力活动已结束')
    help(appeal, user)
    return null
  },
  returnHelpMoney: (call) => {
    const appeal = asked(call)
    // Three conditions must hold together: the starter asks, the product is sold to groups, and
    // the target is reached.
    if (appeal.starter !== call.user || appeal.product.soldAs !== 'group' || !isReached(appeal))
      return call.fail(0, '暂时不能申请返还')
    // From now on, getHelp answers with returnStatus "3" instead of "4". Asking again changes
    // nothing.
    appeal.isPaidBack = true
    return null
  },
})
