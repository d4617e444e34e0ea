import type { Flag } from '../../utils/util'
import type { Path } from '../path'
import type { Code } from './classes'

/** An exam whose scores can be looked up here, as whoever asks stands to it. */
export interface ScoreLookup {
  id: string
  name: string
  coverImgUrl?: string
  /** it is booked */
  isAppointed?: Flag
  /** how many have booked, as the school shows it */
  virtualNum?: Code
  /** no: the scores are not out yet */
  isStart?: Flag
  /** no: there is no score for the learner */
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
