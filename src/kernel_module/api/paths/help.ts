import type { Paged } from '../../utils/util'
import type { Path } from '../path'

export interface HelpCategory {
  id: string
  title: string
}

/** A question in a category's list. */
export interface HelpEntry {
  helpQuestionId: string
  helpQuestionClassificationId?: string
  title: string
}

export interface HelpQuestion {
  id: string
  title: string
  /** the answer as HTML */
  content?: string
  /** its categories */
  typeIds?: string[]
}

export const getHelpQuestionClassificationList =
  '/b/material/wxapp/helpQuestionCenter/getHelpQuestionClassificationList' as Path<HelpCategory[]>
export const getHelpQuestionPageByTitle =
  '/b/material/wxapp/helpQuestionCenter/getHelpQuestionPageByTitle' as Path<Paged<HelpQuestion>>
export const getHelpQuestionRelationPagea =
  '/b/material/wxapp/helpQuestionCenter/getHelpQuestionRelationPage' as Path<Paged<HelpEntry>>
export const getHelpQuestionVo =
  '/b/material/wxapp/helpQuestionCenter/getHelpQuestionVo' as Path<HelpQuestion>
export const getRelatedList = '/b/material/wxapp/helpQuestionCenter/getRelatedList' as Path<HelpEntry[]>
