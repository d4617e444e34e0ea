import { productNamed } from '../support/school'

const ordered = ({ id, name, price, cover, type }: ReturnType<typeof productNamed>) => ({
  id,
  type,
  name: encodeURIComponent(name),
  coverImgUrl: encodeURIComponent(cover),
  discountPrice: String(price),
  delivery: '1',
  issue: '1',
})

/** What pages must be told to have something to show, besides a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesCourse/pages/courseDetail/courseDetail': { id: productNamed('易混知识点辨析').id },
  '/pagesCourse/pages/confirmOrder/confirmOrder': ordered(productNamed('护考真题会员')),
  '/pagesCourse/pages/productDetails/coupons/coupons': ordered(productNamed('临床操作体验日')),
  '/pagesCourse/pages/shopDetails/placeorder/successful/successful': ordered(productNamed('护考真题会员')),
  '/pagesCourse/pages/productDetails/productDetails': { id: productNamed('临床操作体验日').id },
  '/pagesCourse/pages/shopDetails/shopDetails': { id: productNamed('护考全程系统班').id },
  '/pagesCourse/pages/SaleDetail/SaleDetail': { id: productNamed('内科高频考点限时购').id },
  '/pagesCourse/pages/distribution/distribution': { id: productNamed('护考真题会员').id },
}
