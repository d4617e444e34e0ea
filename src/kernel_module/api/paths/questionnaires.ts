import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'
import type { Buyer } from './marketing'

/** One part of a questionnaire; what it shows is asked for by its id. */
export interface FormComponentRecord {
  id: string
  formId: string
  componentType: string
  /** the text on the button that sends the form */
  title?: string
}

export interface FormRecord {
  title?: string
  cover?: string
  components?: FormComponentRecord[]
  /** it belongs to a product, and shows who has signed up */
  isSpecialForm?: Flag
  /** that product */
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

/** What a button of a questionnaire leads to, once it has been sent or at once. */
export interface FormButtonRecord {
  title?: string
  relationId?: string
  /** "2001" a product, "20020" a coupon, any other an article */
  relationType?: string | number
}

/** What was answered in one field. */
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
/** Who has signed up, a page at a time. */
export const horseRaceLampByPage = '/b/marketing/wxapp/mktProduct/horseRaceLampByPage' as Path<
  Paged<SignedUp>
>
/** What is asked after an order. */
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
  /** the learner has it already */
  isReceived?: Flag
}
export const getCoupon = '/b/marketing/wxapp/coupon' as Path<CouponGift>
