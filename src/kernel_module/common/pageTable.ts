import { pageRoutes, type PageKey } from './routes.ts'

export interface PageWindow {
  enablePullDownRefresh?: boolean
  titleNView?: boolean
  bounce?: 'none'
  pullToRefresh?: { style: 'circle'; offset: string }
  pageOrientation?: 'landscape'
  navigationBarBackgroundColor?: string
}

export interface PageRecord {
  /** From the app's root, as in `$mRoutesConfig`. */
  path: string
  meta: {
    /** Going back from this page leaves the app. */
    isQuit?: boolean
    /** The page has the screen to itself: player, live room. */
    isNative?: boolean
  }
  window: PageWindow
}

/** Pages that are opened by their path alone. */
const pagesWithoutKey = [
  '/pages/share/share',
  '/pagesLearn/pages/answer/submit/videoQuestion',
  '/pagesLearn/pages/chat/groupDetail/groupDetail',
  '/pagesLearn/pages/chat/groupFile/groupFile',
  '/pagesLearn/pages/punchList/punchList',
  '/pagesPunch/pages/punchList/planclassesPunchList',
  '/pagesTimChat/pages/chat/index',
]

const nativePages: PageKey[] = ['ACTIVITY_ALI', 'ACTIVITY_ALI_OFFLINE', 'OFFLINEVIDEOLIST', 'LIVEROOMDETAIL']

/** Pages that pulling down loads anew. */
const refreshed: PageKey[] = [
  'PAGE_HOME',
  'ANSWERING',
  'ANSWEMYPAGE',
  'ANSWERNEWEST',
  'ANSWERSEARCH',
  'INTERVIEWINDEX',
  'INTERVIEWLIST',
  'PLANCLASSES',
  'UNFINISH',
  'DISCOUNTCOUPON',
  'DOUBLETWELEVE',
  'FINDLIST',
  'HELPCENTRE',
  'HELPCENTREDETAILS',
  'HELPSEEK',
  'COMMODITYDETAILS',
  'CONVERSIONSUCCSSFUL',
  'INTEGRALBILLS',
  'INTEGRALCENTER',
  'INTEGRALSTORE',
  'ORDERCONFIRMATION',
  'TASKLIST',
  'COURSELIST',
  'MESSAGE',
  'BOOKRACK',
  'MYORDER',
  'DISCOUNMORE',
  'STSTEMWALLET',
  'WITHDRAWLIST',
  'CONFIRMORDER',
  'COURSECOMDETAIL',
  'DETAILSEACH',
  'DISTRIBUTIONLIST',
  'PRODUCTLIST',
  'SHOPADDRESS',
  'CLOUMNDETAIL',
  'CLOUMNSEARCH',
  'HISTORY',
  'MEMBERSERVE',
  'SETTLEMENT',
  'JOBINFORMATIONDETAILS',
  'JOBINFORMATIONSEARCH',
  'CASE',
  'OPPORTUNITY',
  'DYNAMICDETSIL',
  'INFORMATIONDETAILS',
  'INFORMATIONSEARCH',
  'officialWebsite',
  'PRAISERANKING',
  'STUDENTFLOWDETAIL',
  'STUDENTLIST',
  'TOPDETAIL',
  'ACHIEVEMENT',
  'PUNCHCALENDAR',
  'PUNCHHISTORYLIST',
  'PUNCHLIST',
  'FORMLIST',
  'CLASSLIST',
  'PLANCLASSESLIST',
  'PLANCLASSESDETAIL',
  'ORGLIST',
  'BOSSDATALIST',
  'ANSWERCOLLECT',
]

/** The same, with the turning circle below the page's own header. */
const refreshedBelowHeader: PageKey[] = [
  'HOMEWORK',
  'HOMEWORKS',
  'LEARN_HISTORY',
  'MUSICLIST',
  'MYTASK',
  'CHAPTERRESOURCELIST',
  'PREVIEW',
  'PREVIEWDETAIL',
  'TEARCHERDETAIL',
  'TOPICSET',
  'EXPECT',
]

const windows: [PageWindow, PageKey[]][] = [
  [{ enablePullDownRefresh: true }, refreshed],
  [
    {
      enablePullDownRefresh: true,
      titleNView: false,
      bounce: 'none',
      pullToRefresh: { style: 'circle', offset: '70px' },
    },
    refreshedBelowHeader,
  ],
  [{ pageOrientation: 'landscape' }, ['CLASSTIMETABLE', 'ACTIVITY_ALI']],
  [{ navigationBarBackgroundColor: '#FF6100' }, ['JOB_RECRUITREADDETAIL']],
]

const paths = new Set([...Object.values(pageRoutes), ...pagesWithoutKey])
const records = new Map(
  [...paths].map((path): [string, PageRecord] => [path, { path, meta: {}, window: {} }]),
)

/** The record of a page, or nothing where the app has no such page. */
export const pageByPath = (path: string) => records.get(path)

const pageOf = (key: PageKey) => records.get(pageRoutes[key])!
for (const [window, keys] of windows) for (const key of keys) pageOf(key).window = window
for (const key of nativePages) pageOf(key).meta.isNative = true
pageOf('LOGIN').meta.isQuit = true

/** Every page of the app; the first one opens first. */
export const pageTable = [...records.values()]
