/** Product pages: details, classes and reviews. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { planOfProduct } from '../school/classes'
import { comment, commentsOf, hasCommented } from '../school/comments'
import { commissionOf } from '../school/earnings'
import { formNamed } from '../school/forms'
import { markCommented } from '../school/orders'
import { type Product, productOf } from '../school/products'
import { ticketsOf } from '../school/tickets'
import { shown } from '../school/time'
import { picture } from '../static/pictures'
import { courseCard } from './classes/records'
import { descriptionOf, slidesOf } from './products/presentation'

/**
 * Looks for the id in the path, then the query, then the body, so that handlers for pages and for
 * forms can share it. `??` skips only null and undefined: an empty id in the path is not replaced
 * by a later one.
 */
export const productAsked = ({ org, params, query, body, fail }: Call): Product =>
  productOf(org, params.id ?? query.productId ?? body.productId) ?? fail(0, '商品已下架')

/** The fields that all product pages need. */
export function productRecord({ org, user }: Call, product: Product) {
  // A product counts as bought when the user is a member of its class, so one without a class
  // shows as not bought.
  return {
    id: product.id,
    name: product.name,
    briefIntro: product.brief,
    orderNum: product.sold,
    coverImgUrl: product.cover,
    content: descriptionOf(org, product),
    type: product.type,
    domain: product.board,
    originalPrice: product.originalPrice,
    discountPrice: product.price,
    isBought: flag(!!planOfProduct(org, product)?.members.has(user)),
    isComment: flag(hasCommented(user, product)),
    bannerList: slidesOf(product),
    isDistribution: flag(commissionOf(product) > 0),
    distributionIcon: picture('sticker', '分享', '赚佣金'),
  }
}

export default gateway({
  'getMktProduct/:id': (call) => productRecord(call, productAsked(call)),
  'getOfflineActivity/:id': (call) => {
    const product = productAsked(call)
    const { place, asksAfterwards = '', period } = product
    const form = formNamed(call.org, asksAfterwards)
    // `leftTime` is the moment of the end in milliseconds since 1970, not a remaining duration.
    // Without a period, all three times stay undefined. The relation fields are filled only if the
    // product names a form that exists.
    return {
      ...productRecord(call, product),
      address: place,
      leftTime: period && new Date(period.endTime).getTime(),
      startTime: period && shown(period.startTime),
      endTime: period && shown(period.endTime),
      wxAddGroup: flag(true),
      relationType: form ? '20010' : '',
      relationId: form?.id,
      offlineTickets: ticketsOf(product),
    }
  },
  // Joins the courses of all subjects into one list, which is empty for products without a class.
  // One trial lesson is enough to set `haveFreeSchedule`.
  getmktCatalog: (call) =>
    (planOfProduct(call.org, productAsked(call))?.subjects ?? [])
      .flatMap(({ courses }) => courses)
      // Leaves out expired classes.
      .filter(({ terms }) => terms.status !== 2)
      .map((course) => ({
        ...courseCard(course, call.user),
        haveFreeSchedule: flag(course.lessons.some(({ isTrial }) => isTrial)),
      })),
  getmktComment: (call) => paged(commentsOf(productAsked(call)), call.query),
  addProductComment: (call) => {
    const { user, body, fail } = call
    const product = productAsked(call)
    // Has to come before the review is stored, as it limits each user to one review per product.
    if (hasCommented(user, product)) return fail(0, '您已经评价过了')
    comment(user, product, Number(body.rate), body.content)
    // Reviews and orders are separate modules, so the order has to be told as well.
    markCommented(user, product.id)
    return null
  },
  addMessageOfProduct: () => null,
})
