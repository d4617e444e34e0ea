/*
 * Builds the app's map from route keys to page paths, and the list of paths that open without
 * login. Keys come from two sources: the rows of `pageTable`, and the nested table below, whose
 * outer keys are path prefixes and whose inner values are the rest of the path. Both are flattened
 * into pairs and merged into one object when the module loads, and the list of open pages is then
 * read from the same data. `OtherKey` is computed from the nested table, so a new entry there
 * extends `RouteKey` without further edits.
 */
import type { PagePath } from './pageQuery.ts'
import { pageTable, type PageKey } from './pageTable.ts'

/**
 * More route keys: second ones for a page, those of the home page's tabs (INDEX, LEARN_INDEX, COURSE_INDEX, JOB_INDEX,
 * PERSON), and some without a page.
 */
const otherNames = {
  '/pages/': {
    INDEX: 'tab/index/index',
    RECRUIT_INDEX: 'tab/recruit/index',
    LEARN_INDEX: 'tab/learn/index',
    COURSE_INDEX: 'tab/course/index',
    JOB_INDEX: 'tab/job/index',
    PERSON: 'tab/user/index',
    BOUGHT: 'tab/bought/index',
  },
  '/pagesLearn/pages/': {
    OPENCLASSLIST: 'openClassList/list/list',
    ACTIVITY_PLV: 'openClassList/openClass/activity_plv/activity_plv',
    DOC: 'openClassList/openClass/chapterResourceList/resDetail/doc',
    STUDYREPORT: 'studyReport/studyReport',
    LEARNDAYREPORT: 'report/dayReport',
    LEARNPLANREPORT: 'report/studyPlanReport',
    TESTREPORT: 'openClassList/openClass/testReport/testReport',
    TESTLIST: 'testTree/testList',
    CLASSRANK: 'classRank/classRank',
    CHATUSERLIST: 'chat/chatUserList/index',
    ANSWERSUBMIT: 'answer/submit/index',
    ANSWERQUESTIONING: 'answer/detail/questionting',
    GROUPANNOUNCEMENT: 'chat/groupAnnouncement/index',
    INTERVIEWANSWER: 'interview/interviewAnswer',
    INTERVIEWANSWERAPP: 'interview/interviewAnswerApp',
    PROGRESS: 'progress/progress',
    NOTIFICATIONLIST: 'notification/list',
    PLANCLASSESCENTER: 'planclassesCenter/planclassesCenter',
    LEAENMATERIALS: 'planclassesCenter/learnMaterials',
    PLANCLASSESNOTICE: 'planclassesCenter/planclassesNotice',
    NOTICEDETAIL: 'planclassesCenter/noticeDetail',
    TEACHERCHATLIST: 'teachingTeam/teacherChatList',
    CHATSERVICEPRIVATEMSG: 'teachingTeam/chatService/privateMsg',
    CHATSERVICESENDMESSAGE: 'teachingTeam/chatService/sendMessage',
    LEARNPLANLIST: 'teachingTeam/learningPlans/planList',
    LEARNPLANDETAIL: 'teachingTeam/learningPlans/planDetail',
    TEACHERAPPRAISE: 'teachingTeam/appraise/teacherAppraise',
    OLDCLASS: 'oldClass/oldClass',
  },
  '/pagesSystem/pages/': {
    REGISTER: 'register/register',
    USER: 'user/user',
    MYINTERESTE: 'user/myintereste',
    INFORMATIONCENTER: 'user/InformationCenter',
    STSTEMRECHARGE: 'wallet/recharge',
    CONTRACTTEACHER: 'contractTeacher/contractTeacher',
    GROW: 'grow/grow',
    POSITIONDETAILS: 'positionDetails/positionDetails',
    MOCKLIST: 'mock/mockList',
    RESETPASSWORDS: 'account/resetPasswords',
    USERREGIST: 'account/userRegist',
    OFFLINEVIDEOSCHUDULE: 'offlineVideo/schuduleList',
  },
  '/pagesCourse/pages/': {
    PRODUCTdETAILS: 'productDetails/productDetails',
    CLASSIFY: 'classify/classify',
    TEACHERDETAIL: 'teacherDetail/teacherDetail',
    PLANCLASSESINDEX: 'planclasses/index',
    TEACHERLIST: 'planclasses/teacherChatList',
  },
  '/pagesJob/pages/': {
    JOB_ARTICLE: 'article/article',
    JOB_RECRUITSEARCH: 'recruitSearch/recruitSearch',
    DISCUSSDETAIL: 'discuss/discussDetail',
    MARKETINGCALENDER: 'marketingCalendar/marketingCalendar',
  },
  '/pagesTimChat/pages/': {
    TIMCHOOSECLASSES: 'chat/modules/chooseCourse/index',
    CLASSTIME: 'chat/modules/classTimeModel/index',
    SENDCOURSETIME: 'chat/modules/sendClassesModel/index',
    SENDCOURSESCHEDULE: 'chat/modules/sendScheduleModel/index',
    SENDCOURSETASK: 'chat/modules/sendTaskModel/index',
    SENDCOURSEREPORT: 'chat/modules/sendReportModel/index',
    SENDJOB: 'chat/modules/sendJobModel/index',
    TALKINGSKILL: 'chat/modules/talkingSkill/index',
    TEACHESCHEDULE: 'teachSchedule/index',
    MEMBERS: 'chat/modules/members/index',
    TIMCHOOSEALLTEMPLATE: 'chat/modules/chooseAllTemplate/index',
    TIMCHOOSEMYTEMPLATE: 'chat/modules/myTemplate/index',
  },
  '/pagesRecruit/pages/': {
    FILTER: 'filter/filter',
    FILTERDETAIL: 'filterDetail/filterDetail',
    JOBINTENTION: 'jobIntention/jobIntention',
    POSTED: 'Posted/Posted',
    VISITED: 'Visited/Visited',
    POSTEDDETAIL: 'Posted/PostedDetail/PostedDetail',
    RECRUITEMPTY: 'recruitEmpty/recruitEmpty',
    COMPETEANALYSIS: 'jobDetail/competeAnalysis/competeAnalysis',
    MATCHANALYSIS: 'jobDetail/mateAnalysis/mateAnalysis',
    RECONLLTION: 'conlltion/conlltion',
    RECRUITREADDETAIL: 'recruitReadDetail/recruitReadDetail',
    ARTICLE: 'article/article',
    RECRUITSEARCH: 'recruitSearch/recruitSearch',
    RECUIT: 'recruit',
    RERFECTINFO: 'jobDetail/competeAnalysis/perfectInfo/perfectInfo',
    ENROLLATONCE: 'jobDetail/enrollAtOnce/enrollAtOnce',
    EVALUATE: 'jobDetail/enrollAtOnce/evaluate/evaluate',
    COMPETENCY: 'jobDetail/competency/competency',
  },
}

/**
 * Collects the inner keys of all prefixes into one union. The mapped type first turns each prefix
 * into the union of its own keys, and the index at the end joins these. `keyof` on the joined
 * groups would not do, since it yields only the keys that they all share, which is none here.
 */
type OtherKey = {
  [Name in keyof typeof otherNames]: keyof (typeof otherNames)[Name]
}[keyof typeof otherNames]
export type RouteKey = PageKey | OtherKey

/**
 * Makes pairs of key and full path: `LEARNDAYREPORT` under `/pagesLearn/pages/` becomes
 * `/pagesLearn/pages/report/dayReport`. The two strings are joined as they stand, so a prefix must
 * end with a slash and a page must not start with one.
 */
const others = Object.entries<Record<string, string>>(otherNames).flatMap(([prefix, names]) =>
  Object.entries(names).map(([key, page]) => [key, prefix + page]),
)
/**
 * Rows of `pageTable` without a key get no entry here, though their paths can still be in
 * `whiteList`. The pairs from `others` come last, so a key that both tables had would get its path
 * from `otherNames`. The cast means that the compiler doesn't compare the paths built here with
 * `PagePath`.
 */
const routes = Object.fromEntries([
  ...pageTable.filter(({ key }) => key).map(({ key, path }) => [key, path]),
  ...others,
]) as { [Key in RouteKey]: PagePath<Key> }

/** Pages that open without login. Paths must match exactly. */
const whiteList: readonly string[] = [
  ...pageTable.filter(({ isForVisitors }) => isForVisitors).map(({ path }) => path),
  // Old URLs of the account pages, which must not lead to the login page.
  routes.RESETPASSWORDS,
  routes.USERREGIST,
]

/**
 * The routes are spread after `whiteList`, so a route key of that name would replace the list. It
 * holds paths, not keys: look for `/pagesSystem/pages/account/userRegist` in it, not for
 * `USERREGIST`.
 */
export const $mRoutesConfig = { whiteList, ...routes }
