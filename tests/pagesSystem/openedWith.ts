/*
 * Maps the path of a page to the query with which it has something to show. The ids are computed
 * with the demo school's own function instead of being written out. The pages of the points store
 * share one product, so the order shown belongs to a product that exists. All values are text, as
 * in an address.
 */
import { id } from '../../demo/school/ids'
import { pointGoodsOf } from '../../demo/school/pointGoods'
import { learner, org } from '../support/lesson'

/**
 * The & becomes %26 here and %2526 when the whole address is encoded again as weburl. Decoding
 * weburl once gives back an address that still works.
 */
const packages = `/cdn/data/suit/TAOCAN2026?printing=${encodeURIComponent('2026春&秋')}`

/**
 * Takes the first product. The list must not be empty, or reading its id would fail as soon as
 * this module is imported.
 */
const [good] = pointGoodsOf(org)
const ordered = {
  productDetailId: good.id,
  productDetailName: encodeURIComponent(good.name),
  productDetailCoverImgUrl: encodeURIComponent(good.cover),
  productDetailScorePrice: String(good.price),
  productDetailRelationType: good.type,
}

/** The query parameters that pages need to have something to show, besides those of a lesson. */
export const openedWith: Record<string, Record<string, string>> = {
  '/pagesSystem/pages/myOrder/myOrderDetail': { id: id(`pastOrder${learner.id}`, 3) },
  '/pagesSystem/pages/answer/answerEstimate': { estimateId: id('estimation', 1) },
  '/pagesSystem/pages/answer/answerIndex': { estimateId: id('estimation', 1) },
  '/pagesSystem/pages/answer/answerTime': { estimateId: id('estimation', 2) },
  '/pagesSystem/pages/answer/estimateDetail': { estimateId: id('estimation', 1), version: '1' },
  '/pagesSystem/pages/find/findDetail': { id: id('scoreLookup', 2) },
  '/pagesSystem/pages/find/findForm': { id: id('scoreLookup', 1) },
  '/pagesSystem/pages/find/findIndex': { id: id('scoreLookup', 1) },
  '/pagesSystem/pages/find/findInquire': { id: id('scoreLookup', 4) },
  '/pagesSystem/pages/helpCentre/helpCentreDetails': { id: id('helpstudent', 1) },
  '/pagesSystem/pages/integralCenter/commodityDetails': { id: good.id },
  '/pagesSystem/pages/integralCenter/orderConfirmation': ordered,
  '/pagesSystem/pages/member/courseList': { jurisdictionId: id('memberCourses', 2) },
  '/pagesSystem/pages/user/resourcesdetail': { resourceId: id('package', 1) },
  '/pagesSystem/pages/user/selectSuit': { weburl: encodeURIComponent(packages) },
}
