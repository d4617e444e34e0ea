import type { Flag, Paged } from '../../utils/util'
import type { Path } from '../path'

export interface DocumentGroup {
  id: string
  groupName: string
  iconUrl?: string
}

export interface DocumentEntry {
  id: string
  cover?: string
  title: string
  createTime?: string
  downloadNum?: number | string
  watchNum?: number | string
}

export interface DocumentFile {
  id: string
  fileName?: string
  /** without the dot */
  fileExt?: string
  fileUrl?: string
}

export interface DocumentRecord extends DocumentEntry {
  tags?: { id: string; tagName: string }[]
  banners?: { bannerUrl?: string }[]
  /** the URL of its HTML on the static host */
  contentUrl?: string
  previews?: { previewUrl?: string }[]
  files?: DocumentFile[]
}

export interface DocumentSubject {
  id: string
  title: string
}

/** A question on the careers board. Its comments belong to the topic with the same id. */
export interface CareersQuestion {
  id: string
  content?: string
  stuName?: string
  /** as the upload endpoint returned them */
  imgList?: { url: string }[]
}

/** A learner's answer to such a question. */
export interface CareersAnswer {
  id: string
  answerContent?: string
  answerImgList?: { url: string }[]
  stuName?: string
  photo?: string
}

/** A comment on a careers topic, or a reply to one. */
export interface DiscussionComment {
  id: string
  stuName?: string
  photo?: string
  content?: string
  /** formatted for display */
  commentDate?: string
  likeNum?: number | string
  /** greater than 0 if the learner likes it */
  isMyLike?: number | string
  /** for replies: the comment they belong to, and the reply they answer */
  rootParentId?: string
  parentId?: string
  parentName?: string
  /** for comments: their replies */
  jobCommentList?: DiscussionComment[]
}

/** A job on a poster, with the teacher who recommends it. */
export interface JobPoster {
  posterUrl: string
  jobName?: string
  /** dictionary codes */
  salary?: number | string
  education?: number | string
  experYear?: number | string
  city?: string
  confContent?: string
  curDate?: string
  /** a headline; "|" separates its lines */
  posterContent?: string
  orgTeacherVo?: { photo?: string; name?: string; position?: string }
}

export interface LiveRoomEntry {
  id: string
  cover?: string
  title?: string
  details?: string
  isLike?: Flag
  likeNum?: number | string
  /** "0": not started, "1": running, "2": over */
  liveState?: string
}

/** A live room with its host. Its video is a recording. */
export interface LiveRoomRecord extends LiveRoomEntry {
  /** the recording's id at the video vendor */
  videoId?: string
  anchorName?: string
  anchorPhoto?: string
  anchorPhone?: string
  anchorWxNo?: string
  /** added to the real number of viewers */
  virtualWatchNum?: number
  /** paths of photos in the school's data */
  virtualOnlinePhotos?: string[]
}

/** Appears `launchTime` seconds after the start of the recording. */
interface Launched {
  launchTime?: number | string
}

export interface LiveCommentRecord extends Launched {
  sendName?: string
  sendContent?: string
}

/** A product, job or other content that a live room shows. `innerType` is its more specific type. */
export interface LiveLinkRecord extends Launched {
  relationType: number | string
  innerType?: number | string
  relationId: string
  /** the name for tracking */
  relationName?: string
  name?: string
  cover?: string
  /** for jobs: a dictionary code */
  salary?: string
  companyName?: string
}

/** Whether the school has subscribed to jobs, and the region they are from. */
export interface JobSubscription {
  isSubscribe?: Flag
  /** "1": one province; "2": the learner can't choose the region */
  level?: string | number
  province?: string
  provinceId?: string
  city?: string
  cityId?: string
}

export interface JobEntry {
  stationId: string
  jobName: string
  /** the text, not the dictionary code */
  salary?: string
  companyName?: string
  /** "b": recommended by the school */
  originType?: string
}

/** The details of a job. Salary and education are dictionary codes. */
export interface JobRecord {
  id: string
  jobName?: string
  companyName?: string
  salary?: number | string
  city?: string
  education?: number | string
  confContent?: string
  /** HTML: duties, requirements, benefits and the company's introduction */
  stationRespon?: string
  jobDetail?: string
  benefits?: string
  introduction?: string
  /** whether the learner has applied, and whether there is a test to take */
  applyState?: Flag
  existTest?: Flag
}

/** The consultant who advises the learner about jobs. */
export interface Consultant {
  photo?: string
  teacherPhoto?: string
  name?: string
  position?: string
  wechatNumber?: string
  mobile?: string
  teacherId?: string
  teacherName?: string
  orgId?: string
  orgName?: string
}

export interface JobApplication {
  stuStationId: string
  /** formatted for display, like the salary */
  creatTime?: string
  salary?: string
  teacherPhoto?: string
  teacherName?: string
  jobName?: string
  companyName?: string
  /** a code of the dictionary "stationProgress" */
  stationProgress?: number | string
}

export interface ApplicationSteps {
  stuApplyStationVo?: Omit<JobApplication, 'stuStationId' | 'stationProgress'>
  /** "1": the step has been reached */
  stationProgressVo?: { state?: Flag }[]
}

/** A position that learners can look for. */
export interface StationTag {
  id: string
  tagName: string
}

export interface StationTagGroup {
  /** a code of the dictionary "tagType" */
  tagType: number | string
  stationList?: StationTag[]
}

/** The work that the learner is looking for. */
export interface Expectation {
  id?: string
  stationTag?: StationTag[]
  city?: string
  experYear?: number | string
  education?: number | string
}

/** A template for staff who post a job. */
export interface JobModel {
  id: string
  modelName: string
}

// Jobs and career questions
export const getCompetitiveAnalysis = '/b/job/wxapp/CompetitiveAnalysis/report'
export const judgeCompetitiveAnalysis = '/b/job/wxapp/CompetitiveAnalysis/{stationId}'
export const saveExpectation = '/b/job/wxapp/expectation'
export const getStationTags = '/b/job/wxapp/expectation/group' as Path<StationTagGroup[]>
export const isNewExpectation = '/b/job/wxapp/expectation/isNew' as Path<Flag>
export const getExpectation = '/b/job/wxapp/expectation/student' as Path<Expectation>
export const updateExpectation = '/b/job/wxapp/expectation/{id}/update' as Path<null>
export const getJobDetail_gzh = '/b/job/wxapp/jobDetail'
export const getConsultant = '/b/job/wxapp/jobDetail/cardUserInfo' as Path<Consultant>
export const isExistTest = '/b/job/wxapp/jobDetail/isExistTest' as Path<Flag>
export const getJobDetail = '/b/job/wxapp/jobDetail/{id}' as Path<JobRecord>
export const stationApply = '/b/job/wxapp/jobDetail/{id}/apply'
export const stationCollection = '/b/job/wxapp/jobDetail/{id}/collection'
export const getJobStore = '/b/job/wxapp/jobStore' as Path<Paged<DocumentEntry>>
export const getJobStoreRecord = '/b/job/wxapp/jobStore/{id}' as Path<DocumentRecord>
export const getJobStoreDownload = '/b/job/wxapp/jobStore/download' as Path<null>
export const getJobStoreGroupList = '/b/job/wxapp/jobStoreGroup/list' as Path<DocumentGroup[]>
export const getJobStoreSubject = '/b/job/wxapp/jobStoreSubject/options' as Path<DocumentSubject[]>
export const jobGetQuestionTypeList = '/b/job/wxapp/questionType'
export const applyCount = '/b/job/wxapp/station/applyCount' as Path<{ applicationCount?: number }>
export const getMoreInnerStation = '/b/job/wxapp/station/getMoreInnerStation' as Path<JobEntry[]>
export const getPosterBg = '/b/job/wxapp/station/getPoster'
export const getInnerPushList = '/b/job/wxapp/station/innerPush' as Path<Paged<JobEntry>>
export const becomeMyStation = '/b/job/wxapp/station/isBecomeMyStation' as Path<{ userId?: string }>
export const isTeacher = '/b/job/wxapp/station/isTeacher' as Path<Flag>
export const issueSave = '/b/job/wxapp/station/issue'
export const getNewestJobList = '/b/job/wxapp/station/latest'
export const orgSubscribe = '/b/job/wxapp/station/orgSubscribe' as Path<JobSubscription>
export const getPastJobList = '/b/job/wxapp/station/past' as Path<Paged<JobEntry>>
export const getPoster = '/b/job/wxapp/station/poster' as Path<JobPoster>
export const studentStation = '/b/job/wxapp/studentStation' as Path<JobApplication[]>
export const getApplicationSteps = '/b/job/wxapp/studentStation/{id}' as Path<ApplicationSteps>
export const jobGetCommentList = '/b/job/wxapp/vocation/{id}/getCommentList' as Path<Paged<DiscussionComment>>
export const jobLike = '/b/job/wxapp/vocation/{id}/like' as Path<null>
export const jobComment = '/b/job/wxapp/vocation/{joinId}/comment' as Path<DiscussionComment>
export const jobDiscuss = '/b/job/wxapp/vocation/{joinId}/discuss' as Path<DiscussionComment>
export const jobReply = '/b/job/wxapp/vocation/{joinId}/reply' as Path<DiscussionComment>
export const jobGetQuestionDetailList =
  '/b/job/wxapp/vocation/{rootParentId}/getComment' as Path<DiscussionComment>
export const commitAnswer = '/b/job/wxapp/vocationAnswer/commit'
export const jobSaveAnswerImageSource = '/b/job/wxapp/vocationAnswer/saveSource'
export const getStudentAnswerList = '/b/job/wxapp/vocationAnswer/studentAnswer/{questionId}' as Path<
  Paged<CareersAnswer>
>
export const getTeacherAnswerList = '/b/job/wxapp/vocationAnswer/teacherAnswer/{questionId}'
export const getMyQuestion = '/b/job/wxapp/vocationQuestion/getMyQuestionList' as Path<
  Paged<{ id: string; content?: string }>
>
export const getdiscussList = '/b/job/wxapp/vocationQuestion/getQuestionList' as Path<Paged<CareersQuestion>>
export const putQuestion = '/b/job/wxapp/vocationQuestion/save'
export const jobSaveQuestionImageSource = '/b/job/wxapp/vocationQuestion/saveSource'
export const getQuestionDetail = '/b/job/wxapp/vocationQuestion/{questionId}' as Path<CareersQuestion>

export const getListStationModels = '/b/job/web/station/listStationModels' as Path<JobModel[]>
export const getLiveChats = '/b/job/wxappLive/getChats' as Path<LiveCommentRecord[]>
export const getDirectBroadcastingList = '/b/job/wxappLive/getDirectBroadcastingList' as Path<
  Paged<LiveRoomEntry>
>
export const getDirectBroadcastingRoom = '/b/job/wxappLive/getDirectBroadcastingRoom' as Path<LiveRoomRecord>
export const getRelationList = '/b/job/wxappLive/getRelationList' as Path<LiveLinkRecord[]>
export const getStationList = '/b/job/wxappLive/getStationList'
export const inDirectBroadcastingRoom = '/b/job/wxappLive/inDirectBroadcastingRoom' as Path<number>
export const outDirectBroadcastingRoom = '/b/job/wxappLive/outDirectBroadcastingRoom'
export const liveLike = '/b/job/wxappLive/{id}/like' as Path<null>
export const liveUnlike = '/b/job/wxappLive/{id}/unlike'
