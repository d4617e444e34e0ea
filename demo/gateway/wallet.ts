/*
 * Presents what learners earn by promoting products and takes their withdrawal requests. Earnings
 * and payouts are held in cents and pass through yuan just before they are returned, while centsOf
 * takes a requested amount the other way. payToStudent is the handler that requests a payout; the
 * others read and reshape data, and the longer lists go through paged.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { gateway, paged } from '../lib/gateway'
import {
  centsOf,
  commissionOf,
  payoutsOf,
  ranking,
  requestPayout,
  stateOf,
  walletOf,
  yuan,
} from '../school/earnings'
import { isOnSale } from '../school/flashSales'
import { type Product, productsOf } from '../school/products'
import { shown } from '../school/time'
import { picture } from '../static/pictures'
import { nameOf } from '../school/people'

/** What promoted products can be sorted by. */
const orders: Record<string, (product: Product) => number> = {
  brokerage: commissionOf,
  orderNum: ({ sold }) => sold,
  money: ({ price }) => price,
}

export default gateway({
  getAccountStatementSum: ({ user, org }) => {
    // Visitors get empty strings instead of amounts, and no wallet is looked up for them.
    if (user.anonymous) return { canWithdrawMoney: '', withdrawMoney: '' }
    const { balance, paidOut } = walletOf(user, org)
    return { canWithdrawMoney: yuan(balance), withdrawMoney: yuan(paidOut) }
  },
  getBonusPage: ({ user, org, body }) => {
    const { own } = walletOf(user, org)
    const bonuses = own.map(({ from, product, cents, createTime }) => ({
      photo: from.photo,
      stuName: nameOf(from),
      productName: product.name,
      money: yuan(cents),
      createTime: shown(createTime),
    }))
    return paged(bonuses, body)
  },
  getWithdrawalPage: ({ user, query }) => {
    const withdrawals = payoutsOf(user).map((payout) => {
      // Read once, so that the state returned and the decision to add a failure reason agree. The
      // reason is given for -2 alone.
      const state = stateOf(payout)
      const { cents, createTime, failure } = payout
      return {
        createTime: shown(createTime),
        amount: yuan(cents),
        state,
        errCodeDes: state === -2 ? failure?.reason : undefined,
      }
    })
    return paged(withdrawals, query)
  },
  payToStudent: ({ user, org, body, fail }) => {
    const cents = centsOf(body.money)
    // Refuses zero and also NaN, since both are falsy.
    if (!cents) return fail(0, '提现金额不正确')
    // Both sides are in cents, so formatting plays no part in the comparison. Withdrawing exactly
    // the balance is allowed.
    if (cents > walletOf(user, org).balance) return fail(0, '可提现余额不足')
    requestPayout(user, cents)
    return null
  },

  getAccountAllNumVo: ({ org, query }) =>
    paged(
      ranking(org).map(({ name, cents }) => ({ stuName: name, accountAllNum: yuan(cents) })),
      query,
    ),
  getSortMoneyByProductId: ({ org, query }) =>
    ranking(org, query.productId).map(({ name, cents }) => ({ name, money: yuan(cents) })),

  getDistributionAccount: ({ user, org }) => {
    const { balance, earned, earnedToday, onItsWay } = walletOf(user, org)
    return {
      accruingAmount: yuan(balance),
      todayAccruingAmount: yuan(earnedToday),
      canWithdrawal: yuan(earned),
      inCashWithdrawal: yuan(onItsWay),
    }
  },
  getDistributionAdverts: () => [
    {
      posterUrl: picture('poster', '邀好友 兑好礼'),
      relationUrl: $mRoutesConfig.DISTRIBUTIONEXCHANGE,
      relationId: '{}',
    },
  ],
  getPromotedProducts: ({ org, query: { name = '', type, seqType, ...at } }) => {
    // filter returns a new array, so sorting and reversing below don't disturb the list from
    // productsOf. Products without commission are left out, and the default empty name matches all
    // names.
    const found = productsOf(org).filter(
      (product) => commissionOf(product) && isOnSale(product) && product.name.includes(name),
    )
    // A missing or unknown type finds no function, and the products keep their list order.
    const worth = orders[type]
    // With type money, prices 30, 10 and 20 come out as 30, 20, 10, and the reversal below turns
    // them into 10, 20, 30.
    if (worth) found.sort((a, b) => worth(b) - worth(a))
    // "up" means highest or latest first, "down" the opposite.
    if (seqType === 'down') found.reverse()
    return paged(
      found.map((product) => ({
        id: product.id,
        name: product.name,
        type: product.type,
        coverImgUrl: product.cover,
        orderNum: product.sold,
        money: product.price,
        brokerage: commissionOf(product),
      })),
      at,
    )
  },
})
