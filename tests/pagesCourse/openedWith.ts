/*
 * Supplies the query with which each page of the course package can be opened directly. Products
 * are looked up by name and appeals by person and product, so the ids follow the demo school's
 * data. `ordered` and `shared` build the longer queries for pages that expect product details in
 * their link.
 */
import { appealBy, productNamed } from '../support/school'

/**
 * Names and cover addresses are encoded because a character such as "&" would end the parameter
 * early. The price becomes text like the other values: 268 turns into "268".
 */
const ordered = ({ id, name, price, cover, type }: ReturnType<typeof productNamed>) => ({
  id,
  type,
  name: encodeURIComponent(name),
  coverImgUrl: encodeURIComponent(cover),
  discountPrice: String(price),
  delivery: '1',
  issue: '1',
})

/**
 * The poster pages take one parameter that holds JSON, so the whole text is encoded once, after
 * `JSON.stringify`.
 */
const shared = (name: string) => {
  const { id, cover } = productNamed(name)
  return { item: encodeURIComponent(JSON.stringify({ id, name, cover, regType: 7 })) }
}

/** The query parameters that pages need to have something to show, besides those of a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesCourse/pages/courseDetail/courseDetail': { id: productNamed('易混知识点辨析').id },
  '/pagesCourse/pages/confirmOrder/confirmOrder': ordered(productNamed('护考真题会员')),
  '/pagesCourse/pages/productDetails/coupons/coupons': ordered(productNamed('临床操作体验日')),
  '/pagesCourse/pages/shopDetails/placeorder/successful/successful': ordered(productNamed('护考真题会员')),
  '/pagesCourse/pages/productDetails/productDetails': { id: productNamed('临床操作体验日').id },
  '/pagesCourse/pages/shopDetails/shopDetails': { id: productNamed('护考全程系统班').id },
  '/pagesCourse/pages/SaleDetail/SaleDetail': { id: productNamed('内科高频考点限时购').id },
  '/pagesCourse/pages/friendsHelp/friendsHelp': { id: productNamed('好友助力学儿科').id },
  '/pagesCourse/pages/friendsHelp/friendsHelpDetails': { activityId: appealBy('林知夏', '护理英语晨读营') },
  '/pagesCourse/pages/friendsHelp/dynamicFriendsHelpDetails': {
    activityId: appealBy('林知夏', '备考第一赞'),
  },
  '/pagesCourse/pages/puzzlePiece/puzzlePieceDetail': { id: productNamed('基础护理三人同行').id },
  '/pagesCourse/pages/puzzlePiece/puzzlePieceRegiments': { activityId: productNamed('基础护理三人同行').id },
  '/pagesCourse/pages/puzzlePiece/commanderHelp': { activityId: appealBy('林知夏', '内科&外科双科拼团') },
  '/pagesCourse/pages/poster/activityDetailPoster': shared('内科高频考点限时购'),
  '/pagesCourse/pages/poster/shopDetailPoster': shared('护考全程系统班'),
  '/pagesCourse/pages/distribution/distribution': { id: productNamed('护考真题会员').id },
}
