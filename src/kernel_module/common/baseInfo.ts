import { $mRoutesConfig } from './routes'
import { settings } from './settings'

/** Codes for types of content in links, likes and tracking. */
export const REG_TYPE = {
  position: 3062,
  default: 0,
  card: 1201,
  article: 1001,
  poster: 1002,
  video: 1003,
  cardLike: 1,
  officialWebsite: 4,
  shop: 2001,
  puzzlePiece: 2003,
  sale: 2004,
  offline: 2005,
  friendsHelp: 2006,
  linkedPage: 2009,
  distribution: 2012,
  punch: 4000,
  form: 20010,
  coupon: 20020,
  schedule: 9,
  estimate: 2010,
  ebook: 1117,
  integralGoods: 7000,
  activite: 'activite',
  formId: settings.formId,
  molvex: '设计',
  tarvex: '会计',
} as const

/** The page for each type of content, and its query parameter for the id. */
export const REG_TYPE_ROUTER: Record<number | string, { router: string; idName: string } | undefined> = {
  [REG_TYPE.article]: { router: $mRoutesConfig.JOB_RECRUITREADDETAIL, idName: 'id' },
  [REG_TYPE.shop]: { router: $mRoutesConfig.ShopDetails, idName: 'id' },
  [REG_TYPE.puzzlePiece]: { router: $mRoutesConfig.PUZZLEPIECEDETAIL, idName: 'id' },
  [REG_TYPE.sale]: { router: $mRoutesConfig.SALEDETAIL, idName: 'id' },
  [REG_TYPE.offline]: { router: $mRoutesConfig.PRODUCTdETAILS, idName: 'id' },
  [REG_TYPE.distribution]: { router: $mRoutesConfig.DISTRIBUTION, idName: 'id' },
  [REG_TYPE.form]: { router: $mRoutesConfig.FORMDETAILS, idName: 'id' },
  [REG_TYPE.punch]: { router: $mRoutesConfig.PUNCHDETAIL, idName: 'themeId' },
  [REG_TYPE.friendsHelp]: { router: $mRoutesConfig.FRIENDSHELP, idName: 'id' },
  [REG_TYPE.position]: { router: $mRoutesConfig.JOBDETAIL, idName: 'id' },
  [REG_TYPE.ebook]: { router: $mRoutesConfig.BOOKDETAIL, idName: 'id' },
  [REG_TYPE.integralGoods]: { router: $mRoutesConfig.INTEGRALSTORE, idName: 'id' },
}

/** The home page's tabs, by the value of its query parameter `index`. */
export const TABBARKEYS = {
  TABBAR_home: 'home',
  TABBAR_course: 'course',
  TABBAR_job: 'job',
  TABBAR_learn: 'learn',
  TABBAR_user: 'user',
  TABBAR_bought: 'bought',
  TABBAR_study: 'study',
  TABBAR_order: 'order',
  TABBAR_message: 'message',
} as const

/** Tabs that an organisation can rename: their position and default name. */
export const TAB_BAR = {
  home: { index: 0, default: '首页' },
  job: { index: 2, default: '成长' },
  course: { index: 1, default: '课程' },
  learn: { index: 3, default: '学习' },
} as const

/** Storage keys for the home page's cached data. */
export const STORAGEKEYS = {
  homeCardList: 'cardList-index',
  teachInfo: 'teachInfo',
  orgNameAndLabel: 'orgNameAndLabel',
  ebookList: 'ebookList',
  interal: 'integralCenter',
} as const

/** Types of an organisation's cards, sent as `cardType`. */
export const PLATE_TYPE = { cardIndex: 1, recruit: 2, course: 3 } as const

/** Pages whose first visit is stored. */
export const RECORD_PAGES: readonly string[] = [$mRoutesConfig.JOBDETAIL]

/** Types of chat messages: numbers in lesson and consultation chats, texts in class chats and staff chats. */
export const CHAT_TYPE = {
  TEACHER_TEXT: 0,
  STUDENT_TEXT: 1,
  STUDENT_ENTER: 2,
  AWARD: 3,
  HOMEWORK: 4,
  FLOWER: 5,
  COURCE: 6,
  IMAGE: 7,
  AUDIO: 8,
  COURSETYPE: 'CourseTime',
  CLASSTIME: 'ClassTime',
  TASK: 'Task',
  JOB: 'Job',
  REPORT: 'Report',
  INSPIRE: 'Inspire',
  IMAGECODE: 'IMG',
  WELCOME: 'WELCOME',
  ATUSER: 'AT',
} as const

/** Creates a message for a lesson's or consultation's chat. `licenseCode` is the `ocode` of the user's organisation. */
export const CHAT_MESSAGE = (licenseCode: string) => ({
  to: '',
  messBody: '',
  userType: '',
  licenseCode,
  ctime: Date.now(),
})

export const SHARE_TYPE = { distribution: 'Distribution' } as const

export const SHARE_MODE = { LINK: 'link', POSTER: 'poster' } as const

/** Icons for types of class resources: "/static/imgs/drawable-xxxhdpi/" + name + ".png" on the static host. */
export const CLASS_TYPE_IMG = {
  1: 'ic_new_exam',
  2: 'ic_new_video',
  3: 'ic_new_case',
  4: 'ic_book_audio',
  5: 'ic_new_topic',
  6: 'ic_new_e_book',
  7: 'ic_new_sand',
} as const

export const $BASEINFO = {
  CLASS_TYPE_IMG,
  CHAT_MESSAGE,
  REG_TYPE,
  STORAGEKEYS,
  PLATE_TYPE,
  TAB_BAR,
  TABBARKEYS,
  RECORD_PAGES,
  REG_TYPE_ROUTER,
  CHAT_TYPE,
  SHARE_TYPE,
  SHARE_MODE,
}
