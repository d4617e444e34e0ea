import type { Path } from '../path'
import type { PushedProduct } from './messaging'

// Store
export const addMessageProductDetail = '/store/addMessageProductDetail'
export const createActivityhelper = '/store/createActivityhelper'
export const getActivityHelper = '/store/getActivityHelper'
export const getActivityHelperRecord = '/store/getActivityHelperRecord'
export const getCommentList = '/store/getCommentList'
export const getStuCouponList = '/store/getCouponListByStudentId'
export const getCourseByColumnId = '/store/getCourseByColumnId'
export const getIsCollageList = '/store/getIsCollageList'
export const getProductById = '/store/getProductById' as Path<PushedProduct>
export const getProductList = '/store/getProductListByPageAndSubjectType'
