import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { Buyer } from './marketing'

/** A component of a questionnaire. Its content is requested by its id. */
export interface FormComponentRecord {
  id: string
  formId: string
  componentType: string
  /** the text of the submit button */
  title?: string
}

export interface FormRecord {
  title?: string
  cover?: string
  components?: FormComponentRecord[]
  /** whether it belongs to a product and shows who has signed up */
  isSpecialForm?: Flag
  /** the product's id */
  relationId?: string
}

export interface FormListRecord {
  id: string
  title: string
  cover?: string
  createTime?: string
}

export interface FormOptions {
  id: string
  title: string
  optionsDateList?: { content: string }[]
}

/** What a button of a questionnaire opens, either at once or after the form has been sent. */
export interface FormButtonRecord {
  title?: string
  relationId?: string
  /** "2001": a product, "20020": a coupon, otherwise an article */
  relationType?: string | number
}

/** The answer to one field. */
export interface FormAnswerRecord {
  formId: string
  componentsId: string
  componentsTitle: string
  componentsAnswer?: string
  /** the order that the answers belong to */
  recordId?: string
}

/** Somebody who has signed up for a product, and when. */
export interface SignedUp extends Buyer {
  createTime?: string
}

export const getButtons = '/b/marketing/wxapp/mktQuestionnaire/getButtons' as Path<{
  title?: string
  mktComponentsButtonVOS?: FormButtonRecord[]
}>
export const getComponentsPhoto = '/b/marketing/wxapp/mktQuestionnaire/getComponentsPhoto' as Path<{
  photoUrl?: string
}>
export const getComponentsText = '/b/marketing/wxapp/mktQuestionnaire/getComponentsText' as Path<{
  id: string
  title: string
}>
export const getComponentsTitle = '/b/marketing/wxapp/mktQuestionnaire/getComponentsTitle' as Path<{
  title?: string
}>
export const getFromPageList = '/b/marketing/wxapp/mktQuestionnaire/getFromPageList' as Path<
  Paged<FormListRecord>
>
export const getMktFromComponents =
  '/b/marketing/wxapp/mktQuestionnaire/getMktFromComponents' as Path<FormRecord>
export const getOptions = '/b/marketing/wxapp/mktQuestionnaire/getOptions' as Path<FormOptions>
export const saveStuQuestionnaire = '/b/marketing/wxapp/mktQuestionnaire/saveStuQuestionnaire' as Path<{
  relationId?: string
}>
/** The people who have signed up, in pages. */
export const horseRaceLampByPage = '/b/marketing/wxapp/mktProduct/horseRaceLampByPage' as Path<
  Paged<SignedUp>
>
/** The questionnaire that follows an order. */
export const getMktFromComponentsByFormId =
  '/b/marketing/wxapp/mktQuestionnaire/getMktFromComponentsByFormId' as Path<FormRecord>

/** A coupon that the school gives away. */
export interface CouponGift {
  id: string
  name: string
  discountPrice?: number | string
  limitPrice?: number | string
  startTime?: string
  endTime?: string
  bgImgUrl?: string
  /** whether the learner already has it */
  isReceived?: Flag
}
export const getCoupon = '/b/marketing/wxapp/coupon' as Path<CouponGift>
