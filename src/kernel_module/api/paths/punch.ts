import type { AnswerRecord, Code, ExamDocument, ExamQuestion } from '../../exam/records'
import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

type Count = number | string

/** A series of small daily tasks. */
export interface PunchThemeRecord {
  id: string
  name?: string
  cover?: string
  /** how many people take part */
  learnNum?: Count
  /** on how many days the learner has checked in */
  themePunchRecordNum?: Count
  subjectType?: string
  dayNo?: Count
}

/** One day's task. */
export interface PunchTaskRecord {
  id: string
  themeId: string
  name?: string
  /** HTML */
  content?: string
  /** the URL of the day's questions */
  obsUrl?: string
  punchDay?: string
}

/** Somebody's check-in on one day. */
export interface PunchRecord {
  id: string
  themeId: string
  punchId?: string
  stuId?: string
  photo?: string
  stuName?: string
  createTime?: string
  /** in seconds */
  times?: Count
  quesNum?: Count
  score?: Count
  rightNum?: Count
  errorsNum?: Count
  themePunchRecordNum?: Count
  /** whether the learner likes it */
  isLikeRecord?: Flag
  likeRecordNum?: Count
  /** the names of the people who like it */
  likeRecord?: string
  ranking?: Count
  shareStuNum?: Count
  themePunchVo?: { id: string }
}

export interface ThemeDayRecord {
  nowThemeVo?: PunchThemeRecord
  nowThemePunchVo?: PunchTaskRecord
  isThemePunchRecord?: Flag
  isOverDue?: Flag
  themePunchRecordAllNum?: Count
  themePunchRecordMyNum?: Count
}

export interface PunchCalendarRecord {
  startDay?: string
  endDay?: string
  punchDays?: string[]
  punchRecordDays?: string[]
  themePunchRecordMyNum?: Count
}

/** An answered question. */
export interface PunchAnswerRecord {
  isRight?: Flag
  id: string
  type: Code
  content?: string
  score?: Count
  userAnswer: AnswerRecord['userAnswer']
}

export interface PunchAnswerFile {
  punchAnswerVos?: PunchAnswerRecord[]
}

/** The `userAnswer` of these questions is the correct answer. */
export type PunchQuestionFile = Omit<ExamDocument, 'list'> & {
  list?: (ExamQuestion & { imageUrls?: string[] })[]
}

export interface AchievementRecord {
  id: string
  name?: string
}

export interface CertificateRecord {
  stuName?: string
  photo?: string
  endTime?: string | number
  dayNum?: Count
  likeNum?: Count
}

export const getAchievement = '/b/marketing/wxapp/punch/achievements' as Path<Paged<AchievementRecord>>
export const getCertificate = '/b/marketing/wxapp/punch/certificate' as Path<CertificateRecord>
export const punchComment = '/b/marketing/wxapp/punch/comment'
export const punchLike = '/b/marketing/wxapp/punch/like'
/** The themes of a plan class. */
export const getThemeListById = '/b/classes/wxapp/home/memo/theme/' as Path<PunchThemeRecord[]>
export const getMyCurrentThemes = '/b/marketing/wxapp/theme/getMyCurrentThemes' as Path<PunchThemeRecord[]>
export const getMyHistoryThemes = '/b/marketing/wxapp/theme/getMyHistoryThemes' as Path<
  Paged<PunchThemeRecord>
>
export const getRecommendThemes = '/b/marketing/wxapp/theme/getRecommendThemes' as Path<
  Paged<PunchThemeRecord>
>
export const punchGetTheme = '/b/marketing/wxapp/theme/getTheme' as Path<Paged<PunchThemeRecord>>
export const getMyThemeRecord = '/b/marketing/wxapp/theme/getMyThemeRecord' as Path<{
  themePunchRecordAllNum?: Count
  themePunchRecordVo?: PunchRecord
}>
/** A background picture for the day's poster. */
export const getOneRandomThemePunchPoster =
  '/b/marketing/wxapp/theme/getOneRandomThemePunchPoster' as Path<string>
export const getThemeRecordByPunchDa =
  '/b/marketing/wxapp/theme/getPunchCalendar' as Path<PunchCalendarRecord>
export const getRankList = '/b/marketing/wxapp/theme/getRankingList' as Path<{
  themePunchRecordVo?: PunchRecord
  themePunchRecordVoPage?: Paged<PunchRecord>
}>
export const punchGetScoreReport = '/b/marketing/wxapp/theme/getScoreReport' as Path<{
  answerObsUrl?: string
  obsUrl?: string
  themePunchRecordVo?: PunchRecord
}>
export const punchCardGetThemeRecord = '/b/marketing/wxapp/theme/getThemeRecord' as Path<{
  photo?: string
  stuName?: string
  themePunchRecordMyNum?: Count
  likeRecordAllNum?: Count
}>
export const punchGetThemeRecord = '/b/marketing/wxapp/theme/getThemeRecordByPunchDay' as Path<ThemeDayRecord>
export const getThemeRecordByPunchDayPage = '/b/marketing/wxapp/theme/getThemeRecordByPunchDayPage' as Path<
  Paged<PunchRecord>
>
export const getThemeRecordPage = '/b/marketing/wxapp/theme/getThemeRecordPage' as Path<Paged<PunchRecord>>
export const punchCard = '/b/marketing/wxapp/theme/punchCard' as Path<{
  point?: number
  totalPoint?: number
}>
