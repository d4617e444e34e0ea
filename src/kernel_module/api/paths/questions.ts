import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

/** A file of a question or answer. The first one's type decides how all of them are shown. */
export interface StudentQuestionSource {
  sourceType: 'photo' | 'audio' | 'video'
  sourceUrl: string
  /** the URLs of a video, the best first */
  checkActivityLiveVOList?: { url: string }[]
}

/** A teacher's answer. */
export interface StudentQuestionComment {
  id: string
  /** HTML, like the question itself */
  comment: string
  createTime: string
  /** the length of a voice message in seconds */
  duration?: string
  studentQuestionCommentSourceList?: StudentQuestionSource[]
}

/** A learner's question to the teachers. All learners of the school can read it. */
export interface StudentQuestion {
  id: string
  stuId: string
  stuName?: string
  stuPhoto?: string
  createTime: string
  comment: string
  duration?: string
  sourceVoList?: StudentQuestionSource[]
  watchNum?: number
  zanNum?: number
  zanFlag?: Flag
  collectNum?: number
  collectFlag?: Flag
  commentVoList?: StudentQuestionComment[]
}

/** A subject in a category (`sid`). */
export interface QuestionSubject {
  id: string
  sid?: string
  subjectName?: string
}

type Questions = Path<Paged<StudentQuestion>>

// Questions to the teachers
export const getStudentQuestionList = '/b/classes/wxapp/studentQuestion' as Questions
export const getStudentQuestion = '/b/classes/wxapp/studentQuestion/' as Path<StudentQuestion>
export const getPageCollectMe = '/b/classes/wxapp/studentQuestion/pageCollectMe' as Questions
export const getpageMe = '/b/classes/wxapp/studentQuestion/pageMe' as Questions
export const getSubjectBySids = '/b/classes/wxapp/studentQuestion/getSubjectBySids' as Path<QuestionSubject[]>
export const studentQuestionCollect = '/b/classes/wxapp/studentQuestionCollect'
export const studentQuestionDeleteZan = '/b/classes/wxapp/studentQuestionZan/delete'
export const studentQuestionZan = '/b/classes/wxapp/studentQuestionZan/save'
export const studentQuestionSearchHistory = '/b/classes/wxapp/studentQuestionSearchHistory' as Path<string[]>
export const studentQuestionSearchHistoryList = '/b/classes/wxapp/studentQuestionSearchHistory/list' as Path<
  string[]
>
export const deleteStudentQuestionSearchHistory =
  '/b/classes/wxapp/studentQuestionSearchHistory/deleteAllByStuId'
/** The subjects of each category, by the category's id. */
export const getSubjects = '/b/rspm/wxapp/subject/getSubjects' as Path<Record<string, QuestionSubject[]>>

export interface InterviewClass {
  planClassId: string
  planClassName: string
  interviewCountNum?: number
  stuAttendNum?: number
}

export interface InterviewQuestion {
  id: string
  title: string
  /** empty: not answered, "0": handed in, "1": reviewed by the teacher */
  isAttend?: '' | '0' | '1'
  stuAttendNum?: number
}

// Interview questions
export const getInterviewClasses = '/b/rspm/wxapp/interview/getPlanclassList' as Path<InterviewClass[]>
export const getAllInterviewPage = '/b/rspm/wxapp/interview/getAllInterviewPage' as Path<
  Paged<InterviewQuestion>
>
