import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { Code } from './classes'

/** An exam whose scores can be looked up, with the learner's booking. */
export interface ScoreLookup {
  id: string
  name: string
  coverImgUrl?: string
  /** whether the learner has booked */
  isAppointed?: Flag
  /** the number of bookings that the school shows */
  virtualNum?: Code
  /** no: the scores are not out yet */
  isStart?: Flag
  /** no: the learner has no score */
  isScore?: Flag
  poster?: string
}

export interface ScoreSheet {
  stuRealName?: string
  stuIdNumber?: string
  subSubjects?: { name: string; score?: Code }[]
}

/** A course that comes with a booking. */
export interface LookupGift {
  id: string
  name: string
  coverImgUrl?: string
  startTime?: string
  endTime?: string
}

export const getScoreLookups = '/b/material/wxapp/checkScore/subjectList' as Path<ScoreLookup[]>
export const getScoreLookup = '/b/material/wxapp/checkScore/subject/' as Path<ScoreLookup>
export const bookScoreLookup = '/b/material/wxapp/checkScore/appointment'
export const getScoreSheet = '/b/material/wxapp/checkScore/subject/getSubSubjects' as Path<ScoreSheet>
export const getLookupGifts = '/b/marketing/wxapp/mktProduct/checkScore/getRelatedProducts' as Path<
  LookupGift[]
>
