import type { Advert } from '../../store/types'
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { PaymentParams } from '@/phone/payment'
import type { Labels } from './material'

export interface AreaRecord {
  id: string | number
  areaName: string
}

export interface Contact {
  /** whether the contact is the organisation itself instead of a consultant */
  orgFlag?: Flag
  teacherUrl?: string
  teacherName?: string
  position?: string
  teacherMobile?: string
  teacherWechatNo?: string
  orgUrl?: string
  orgName?: string
  orgMobile?: string
  orgAddress?: string
}

export interface AcademyClassification {
  id: string
  name: string
}

export interface AcademyColumn {
  id: string
  name: string
  imgUrl?: string
}

/** A product in the catalogue. */
export interface ProductEntry {
  /** how it is sold: a code of `SOLD_AS` */
  relationType: string
  relationId: string
  relationName: string
  coverImgUrl?: string
  briefIntro?: string
  orderNum?: number | string
}

/** A product or activity in search results and recommendations. */
export interface ProductItem {
  id: string
  /** how it is sold: a code of `SOLD_AS` */
  type: string
  name: string
  coverUrl?: string
  discountPrice?: number | string
  originalPrice?: number | string
  startTime?: string
  endTime?: string
  address?: string
  orderNum?: number | string
}

/** A picture on the course tab. */
export interface Banner {
  bannerUrl: string
  /** a product's type code, or 2009 for the page in `relationUrl` */
  relationType?: string | number
  /** the product's id, or the page's query as JSON */
  relationId?: string
  relationUrl?: string
}

export interface Named {
  id: string
  name: string
}

/** A task that earns the learner points. */
export interface Task {
  id: string
  title: string
  brief?: string
  point?: number | string
  /** whether the task is done on the page in `jumpUrl` */
  isJump?: Flag
  type?: number | string
  jumpUrl?: string
}

export interface PointBill {
  id: string | number
  taskName: string
  createTime: string
  /** yes: earned, no: spent */
  isBooked: Flag
  score: number | string
}

/** An item that the learner can buy with points. */
export interface PointGood {
  id: string
  name: string
  coverImgUrl?: string
  /** in points */
  scorePrice?: number | string
  /** how many are left */
  surplusNum?: number | string
  banners?: string[]
  /** the first is used for sharing */
  posters?: string[]
  /** HTML */
  content?: string
  /** 7001: activated at once, 7002: sent by post, 7003: a membership */
  relationType?: number | string
  /** whether the learner has already had it */
  isPurchase?: Flag
  /** -1: not available yet, 0: available, 1: no longer available */
  isOverdue?: number | string
}

export interface Buyer {
  stuPhoto?: string
  stuName?: string
}

/** A random background for a poster. */
export interface RandomPoster {
  posterUrl?: string
  /** 1 if there is no other */
  size?: number
}

// Mall, points, punch cards, forms and campaigns
export const BUYSORTLIST = '/b/marketing/wxapp/activity/offline/buySortList'
export const curStuCountLikes = '/b/marketing/wxapp/cardLike/curStuCountLikes'
export const receiveCoupon = '/b/marketing/wxapp/coupon/saveStuCoupon'
export const saveStuCoupon = '/b/marketing/wxapp/coupon/saveStuCoupon'
export const getStuCouponNum = '/b/marketing/wxapp/coupon/stuCouponNum'
export const getIntegralGoodCoin = '/b/marketing/wxapp/integralGood/coin'
export const getIntegralGood = '/b/marketing/wxapp/integralGood/getIntegralGood' as Path<PointGood>
export const getIntegralGoodPage = '/b/marketing/wxapp/integralGood/getIntegralGoodPage' as Path<
  Paged<PointGood>
>
export const getStuAllIntegral = '/b/marketing/wxapp/integralGood/getStuAllIntegral' as Path<number>
export const getStuCurrentIntegral = '/b/marketing/wxapp/integralGood/getStuCurrentIntegral' as Path<number>
export const getStuIntegralBillPage = '/b/marketing/wxapp/integralGood/getStuIntegralBillPage' as Path<
  Paged<PointBill>
>
export const getItemBannerList = '/b/marketing/wxapp/item/market/getItemBannerList'
export const getItemCategory = '/b/marketing/wxapp/item/market/getItemCategory'
export const getItemCouponList = '/b/marketing/wxapp/item/market/getItemCouponList'
export const getItemCategoryNew = '/b/marketing/wxapp/itemCategory/list'
export const getItemCategoryProductList = '/b/marketing/wxapp/itemCategoryProduct'
export const getProActListPage = '/b/marketing/wxapp/itemCategoryProduct'
export const getPointKinds = '/b/base/dict/parent/pointKind' as Path<Labels>
export const getMissionCenterPageByKind = '/b/marketing/wxapp/missionCenter/missionCenterPageByKind' as Path<
  Paged<Task>
>
export const getMissionCenter = '/b/marketing/wxapp/missionCenter/page' as Path<Paged<Task>>
export const getRanPoster = '/b/marketing/wxapp/mktProduct/getRanPoster' as Path<RandomPoster>
export const getAllTypeRanPoster = '/b/marketing/wxapp/mktProduct/getAllTypeRanPoster' as Path<RandomPoster>
export const addProductComment = '/b/marketing/wxapp/mktProduct/addComment'
export const getHorseRaceLamp = '/b/marketing/wxapp/mktProduct/horseRaceLamp' as Path<Buyer[]>
export const getClassifications = '/b/marketing/wxapp/operationArticle/college/getClassifications' as Path<
  AcademyClassification[]
>
export const getColumnProducts = '/b/marketing/wxapp/operationArticle/college/getColumnProducts'
export const getColumns = '/b/marketing/wxapp/operationArticle/college/getColumns' as Path<
  Record<string, AcademyColumn[]>
>
export const getColumnsByClassifyId = '/b/marketing/wxapp/operationArticle/college/getColumnsByClassifyId'
export const getWxappBanners = '/b/marketing/wxapp/operationArticle/college/wxappBanners'
export const getOperationArticleActivityList =
  '/b/marketing/wxapp/operationArticle/getOperationArticleActivityList'
export const getOperationArticleBannerList =
  '/b/marketing/wxapp/operationArticle/getOperationArticleBannerList'
export const getOperationArticleCasePage = '/b/marketing/wxapp/operationArticle/getOperationArticleCasePage'
export const getOperationArticleServePage = '/b/marketing/wxapp/operationArticle/getOperationArticleServePage'
export const getOperationArticleVo = '/b/marketing/wxapp/operationArticle/getOperationArticleVo'
export const readTitle = '/b/marketing/wxapp/operationArticle/readTitle'
export const getOrderCountByStu = '/b/marketing/wxapp/order/getOrderCountByStu'
export const punchAchievements = '/b/marketing/wxapp/punch/achievements'
export const punchBanner = '/b/marketing/wxapp/punch/banner'
export const punchCommentDelete = '/b/marketing/wxapp/punch/comment/delete'
export const deleteComment = '/b/marketing/wxapp/punch/comment/delete/'
export const punchErrorQuestion = '/b/marketing/wxapp/punch/errorQuestion'
export const punchCardCommentPage = '/b/marketing/wxapp/punch/getCommentPage'
export const getClassesBanner = '/b/marketing/wxapp/store/getClassesBanner' as Path<Banner[]>
export const getClassifyList = '/b/marketing/wxapp/store/getClassifyList' as Path<Named[]>
export const getClassifyRelationList = '/b/marketing/wxapp/store/getClassifyRelationList'
export const getClassifyRelationPage = '/b/marketing/wxapp/store/getClassifyRelationPage' as Path<
  Paged<ProductEntry>
>
export const getClassifyRelationSearchPage = '/b/marketing/wxapp/store/getClassifyRelationSearchPage' as Path<
  Paged<ProductItem>
>
export const getSubscribeAuditVoList = '/b/marketing/wxapp/store/getSubscribeAuditVoList' as Path<Named[]>
export const getTemplateList = '/b/marketing/wxapp/store/getTemplateList' as Path<Named[]>
export const drawStudent = '/b/marketing/wxapp/studentFlowDraw/drawStudent'
export const getOrgAddressVoByOid = '/b/marketing/wxapp/studentFlowDraw/getOrgAddressVoByOid'
export const getOrgSysUserPage = '/b/marketing/wxapp/studentFlowDraw/getOrgSysUserPage'
export const getStudentFlowDrawPage = '/b/marketing/wxapp/studentFlowDraw/getStudentFlowDrawPage'
export const getStudentFlowPage = '/b/marketing/wxapp/studentFlowDraw/getStudentFlowPage'
export const vestCounselor = '/b/marketing/wxapp/studentFlowDraw/vestCounselor'

// Orders, payment, app version
export const getAppVersion = '/b/marketing/app/appVersion/getLastestAppVersion'
export const GETSUBJECTUSERS = '/b/marketing/app/subjectUser/getSubjectUsersBySubjectId'
export const hotJobInfo = '/b/marketing/app/tikTokJobApp/hotJobInfo'
export const jobManageInfo = '/b/marketing/app/tikTokJobApp/jobManageInfo'
export const consultingInformation = '/b/marketing/h5/consultingInformation'
export const productCoupons = '/b/marketing/h5/coupon/productCoupons'
export const getOrgInfoH5 = '/b/marketing/h5/store/getOrgInfo'
export const mktProduct = '/b/marketing/h5/store/mktProduct/'
export const getKuaiShouPay = '/b/marketing/pay/getKuaiShouPay'
export const getToutiaoPay = '/b/marketing/pay/getToutiaoPay' as Path<PaymentParams>
export const getWeChatPay = '/b/marketing/pay/getWeChatPay' as Path<PaymentParams>
export const getGeoArea = '/b/marketing/wxapp/stuAddress/getGeoArea' as Path<AreaRecord[]>
export const getActiveCourse = '/b/marketing/wxapp/store/getActiveCourse' as Path<Contact>
export const getAdvertisement = '/b/marketing/wxapp/advertisement' as Path<Advert[]>
