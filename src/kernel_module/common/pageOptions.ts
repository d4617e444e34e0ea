/**
 * The query parameters of every page, by route key, or by path if it has none. The types of `$goto('EXAM', { … })`,
 * `$mRouter` and `usePageOptions('EXAM')` accept only these. Some are not used here, but occur in links that the
 * school's other apps share.
 */
import type { AchievementRecord, AddressRecord, DayLesson, TeacherInfo } from '../api/paths'
import type { ExamQuestion } from '../exam/records'
import type { Packed } from '../utils/util'

/** A page of a document: the URL of its picture, or its path on the static host. */
export type DocumentPage = string | { seq: number; url: string }

/** A lesson in a classroom, passed by the page that opened it. */
export interface ActivityInfo {
  /**
   * All fields are optional, so the receiving page must cope with a missing id or name.
   */
  scheduleId?: string
  scheduleName?: string
  classesId?: string
  classesName?: string
  planclassesId?: string
}

/** The moment in a lesson's video that a question is about. */
export interface VideoMoment {
  sid?: string
  subjectId?: string
  relationId?: string
  relationType?: string
  relationName?: string
  description?: string
  /**
   * May be a number, unlike the pages' plain parameters, because the whole object travels as one
   * packed `data`.
   */
  pageType?: number
  /** a picture of the video at that moment */
  screenPhoto?: string
}

/** The content to show on a poster. */
export interface SharedItem {
  id?: string
  name?: string
  title?: string
  shareTitle?: string
  cover?: string | null
  coverImgUrl?: string
  /**
   * Comes as a number or as a text, so convert it before a strict comparison.
   */
  regType?: number | string
}

/** All values arrive as texts, and a link may omit any of them. */
type Texts<Name extends string> = { [N in Name]?: string }
type PackedTexts<Name extends string> = { [N in Name]?: Packed<string> }
/** Some callers encode the title, others don't. */
interface Titled {
  /**
   * As this union isn't purely text, `Given` doesn't widen it: callers may pass a plain or packed
   * title, but no number, which a title declared with `Texts` would accept.
   */
  title?: string | Packed<string>
}

/**
 * A union of parameter names, to be combined with others inside `Texts<…>`; it isn't the type of a
 * value.
 */
type Lesson = 'scheduleId' | 'classesId' | 'planclassesId'
/** The person who shared the page, and their school. */
type Sharer = 'shareStuId' | 'recommendId' | 'oid' | 'sid'
/**
 * Names that the login page and the share page both accept, so that one can hand them to the other
 * under the same names.
 */
type SharedLink =
  'licenseCode' | 'handleUserId' | 'recommendId' | 'regType' | 'relationId' | 'shareId' | 'oid' | 'sid'

/** The choice that the address list returns. */
export interface HandedAddress {
  /**
   * `routerBackRefreshLastPage` accepts only names that some page declares, matched by case:
   * `addressId` passes, `addressID` is refused.
   */
  addressId?: string
  address?: Packed<string>
  /**
   * The whole record in one parameter, whereas `address` is a single packed text.
   */
  newAddress?: Packed<AddressRecord>
}

/**
 * `index` selects the tab. For an old tab route, `foldTabs` overwrites it: `PERSON` with `index:
 * 5` opens the home page with `index: 'user'`, and the other parameters are kept.
 */
type Home = Texts<Sharer | 'name' | 'index' | 'type' | 'shareType' | 'cardChange'>
type Activity = Texts<Lesson | 'activityId' | 'isBought'>
type Classroom = { activityInfo?: Packed<ActivityInfo> }
/**
 * Here `name` is plain text, but in `Sold` it must be packed, so a name can't be passed on
 * unchanged between such pages.
 */
type Material = Texts<'id' | 'type' | 'name'>
type Help = Texts<Sharer | 'activityId' | 'collageId' | 'collage'>
type Poster = { item?: Packed<SharedItem> }
/**
 * The base of the product, order and meeting types: a parameter added here is accepted by all
 * pages that use one of them.
 */
type Sold = Texts<'id' | 'type' | 'wxAddGroup' | 'delivery' | 'issue'> & PackedTexts<'name' | 'coverImgUrl'>
/** A product's page. The page after a purchase shares it with all of its parameters. */
type Product = Sold & Texts<Sharer | 'comId'>
/**
 * Takes only `shareStuId` of the sharer's parameters, and no `comId`. Spreading a product page's
 * whole query into an order therefore fails the type check; pick the parameters instead.
 */
type Order = Sold &
  HandedAddress &
  Texts<
    | 'discountPrice'
    | 'originalPrice'
    | 'collageId'
    | 'isOriginal'
    | 'shareStuId'
    | 'activity'
    | 'isSpecialForm'
    | 'formId'
    | 'recordId'
    | 'relationType'
    | 'relationId'
  >
/**
 * Extends `Sold`, but takes neither an address nor a sharer.
 */
type Meeting = Sold &
  Texts<'startTime' | 'endTime' | 'orderNum' | 'relationType' | 'relationId'> & {
    /**
     * `object` leaves the fields of the tickets open, so the type check doesn't tell the receiving
     * page what they contain.
     */
    offlineTickets?: '' | Packed<object>
  }
type Punch = Texts<'themeId' | 'punchId' | 'punchDay'>
type Entry = Texts<'id' | 'isUpdate'>
type Estimate = Texts<Sharer | 'id' | 'name' | 'estimateId' | 'version'>
type Lookup = Texts<'id' | 'name' | 'recommendId'>
type Figures = Texts<'groupId' | 'groupName' | 'type'>

/**
 * Because this file has imports and exports of its own, this block extends the existing module's
 * interface instead of declaring a new module. `QueryOf`, `Exact` and `usePageOptions` take their
 * parameter names from the merged result.
 */
declare module '@/phone/pages/types' {
  // A page with a route key but no entry accepts no parameters, as `FEEDBACK` does. The check at
  // the end of `pageOptions.types.ts` finds misspelled keys, but exempts those that begin with a
  // slash, so compare paths with the page table by hand.
  interface OptionsByPage {
    PAGE_HOME: Home
    // tabs of the home page
    INDEX: Home
    /**
     * `goLearn` still opens this old route; `resolveRoute` turns it into the home page with the
     * learning tab as `index`.
     */
    LEARN_INDEX: Home
    /**
     * In review mode, `foldTabs` opens the learning tab for this route.
     */
    COURSE_INDEX: Home
    JOB_INDEX: Home
    PERSON: Home
    LOGIN: Texts<SharedLink | 'navType' | 'logout' | 'ocode'> & {
      /**
       * Readers must handle both forms, while the share page below declares its `route` as plain
       * text only.
       */
      route?: string | Packed<string>
      /**
       * One packed object instead of separate parameters, so that names in it such as `oid` can't
       * collide with the login page's own.
       */
      query?: Packed<object>
    }
    '/pages/share/share': Texts<SharedLink | 'scene' | 'route' | 'query'>

    WEB_VIEW: Titled & Texts<'isNoLogin'> & PackedTexts<'url'>

    ACHIEVEMENTREPORT: Texts<'type' | 'planclassesId' | 'subjectId' | 'examId' | 'knowId' | 'examName'>
    ANSWERDETAILINDEX: Texts<'id' | 'recommendId'>
    ANSWERNEWEST: Texts<'type'>
    '/pagesLearn/pages/answer/submit/videoQuestion': { data?: Packed<VideoMoment> }
    /**
     * Names are matched by case: this page reads `groupID`, while the `Figures` pages read
     * `groupId`.
     */
    CLASSCHAT: Texts<'groupID' | 'chatType' | 'classesName' | 'planclassesId' | 'planclassesName'>
    CLASSTIMETABLE: Texts<'planclassesId' | 'classesId' | 'beginDate' | 'endDate' | 'count'>
    HOMEWORKS: Texts<'type' | 'classesId' | 'planclassesId'>
    TIMEBCOURSE: { data?: Packed<DayLesson> }
    LEARN_HISTORY: Texts<'title' | 'planclassesId' | 'planclassesName' | 'courseType'>
    /**
     * Spelled `planClassId` here, but `planclassesId` on most other pages; the type check refuses
     * the wrong one.
     */
    INTERVIEWLIST: Texts<'planClassId' | 'planClassName'>
    MANUSCRIPTS: Texts<'id' | 'type'> & PackedTexts<'title' | 'name' | 'cover'>
    MUSIC: Texts<'id'>
    MUSICLIST: Titled
    MYTASK: Texts<'courseType' | 'planclassesId'>
    /**
     * `ACTIVITY_ALI` and `ACTIVITY_PLV_APP` are closed in review mode: `admit` then returns the
     * error page without these parameters. `ACTIVITY_ALI_OFFLINE` isn't in that list.
     */
    ACTIVITY_ALI: Activity
    ACTIVITY_ALI_OFFLINE: Activity
    ACTIVITY_PLV_APP: Activity
    ACTIVITY_OFFLINE: Classroom
    SIGNIN: Classroom
    CHAPTERRESOURCELIST: Texts<Lesson | 'classesName' | 'scheduleResType' | 'isNotBuyClass'>
    AUDIO: Texts<'id' | 'classesId'>
    /**
     * Callers may mix types, as in `{ id: 1, redoExam: true, knowId: undefined }`, but the page
     * reads texts. Only the two URLs and the question list must be packed.
     */
    EXAM: Texts<Lesson | 'id' | 'knowId' | 'collectId' | 'redoExam' | 'realPlanclassesId'> &
      PackedTexts<'url' | 'stuAnswerUrl'> & { examList?: Packed<ExamQuestion[]> }
    /**
     * The exam is `examId` here, but `id` on the `EXAM` page, so rename it when passing it on.
     */
    EXAM_RANK: Texts<Lesson | 'examId' | 'knowId' | 'type'>
    PICTURESBROWSE: { swiperList?: Packed<DocumentPage[]> }
    OPENCLASS: Texts<Lesson | 'title' | 'isPublic' | 'p'>
    OPENCLASSSHARE: Texts<Lesson>
    RANK: Texts<Lesson>
    STU_REPORT: Texts<Lesson>
    PLANCLASSES: Texts<'planclassesId' | 'planclassesName'>
    PLANCLASSESPREVIEW: Texts<'planclassesId'>
    PRACTICEDETAIL: Texts<'planclassesId' | 'subjectIdList' | 'planclassesName'>
    PRACTICESTUDY: Texts<'type'>
    PRACTICEINWEEKMONTH: Texts<'type' | 'planclassesId' | 'subjectIdList' | 'planclassesName'>
    PREVIEWDETAIL: Texts<Lesson | 'fromType'>
    PUBLICCLASS: Texts<'sid'>
    LEARNRANK: Texts<'planclassesId' | 'subjectId' | 'score' | 'rank'>
    LEARNREPORT: Texts<Lesson | 'scheduleName'>
    PLANCLASSESREPORT: Texts<'planclassesId'>
    TEARCHERDETAIL: Texts<'id'>
    TESTFORECAST: Texts<Lesson | 'subjectId' | 'planclassesName'>
    TESTEXAM: Texts<
      | 'resourceId'
      | 'subjectId'
      | 'testType'
      | 'knowId'
      | 'planclassesId'
      | 'passTime'
      | 'examId'
      | 'examName'
    > &
      PackedTexts<'examUrl' | 'stuAnswerUrl'>
    TESTINDIFFTIME: Texts<'type' | 'subjectId' | 'planclassesId'>
    TESTTREE: Texts<'subjectId' | 'planclassesId' | 'planclassesName'>
    TOPICSET: Texts<'type' | 'courseType' | 'planclassesId'>
    UNFINISH: Texts<'planclassesId'>
    UNFINISHWORK: Texts<Lesson | 'examType'>

    ANSWERESTIMATE: Estimate
    ANSWERINDEX: Estimate
    ANSWERTIME: Estimate
    ESTIMATEDETAIL: Estimate
    DOUBLETWELEVE: Texts<Sharer | 'id'>
    FINDDETAIL: Lookup
    FINDFORM: Lookup
    FINDINDEX: Lookup
    FINDINQUIRE: Lookup
    HELPCENTREDETAILS: Texts<'id' | 'helpQuestionClassificationId' | 'typeIds' | 'seekType' | Sharer>
    COMMODITYDETAILS: Texts<Sharer | 'id'>
    CONVERSIONSUCCSSFUL: Texts<'relationType'>
    /**
     * Has its own product names, such as `productDetailId`, and shares only the address parameters
     * with `Order`.
     */
    ORDERCONFIRMATION: Texts<'productDetailId' | 'productDetailScorePrice' | 'productDetailRelationType'> &
      PackedTexts<'productDetailName' | 'productDetailCoverImgUrl'> &
      HandedAddress
    COURSELIST: Texts<'jurisdictionId'>
    MEMBEROPEN: Texts<'isFree'>
    MYORDER: Texts<'state'>
    MYORDERDETAIL: Texts<'id' | 'productId'>
    OFFLINEVIDEOLIST: Texts<'classesId'> & PackedTexts<'classesName'>
    POSTCOMENT: Texts<'id' | 'type' | 'payMoney' | 'originalPrice' | 'discountPrice'> &
      PackedTexts<'title' | 'img'>
    AGREEMENT: Texts<'title'>
    COURSECODE: Texts<'planclassesId'>
    EDITAVATAR: PackedTexts<'route'>
    /**
     * The key has a small "l" in its second word. Keys are matched by case, so copy it exactly.
     */
    SYSTEM_GUIDElINES: Texts<'hasCustom' | 'hasBrowse' | 'hasShare' | 'isLive'> & {
      customName?: string | Packed<string>
      swiperList?: Packed<DocumentPage[]>
      docItem?: Packed<{ desc?: string }>
    }
    RESOURCESDETAIL: Texts<'resourceId'>
    SELECTSUIT: Texts<'planclassesCode'> & PackedTexts<'weburl'>
    SYSTEM_UPLOAD: Texts<'src'>
    STSTEMWITHDRAW: Texts<'canWithdrawMoney'>

    CONFIRMORDER: Order
    COURSEDETAIL: Product
    DISTRIBUTION: Product
    DYNAMICFRIENDSHELPDETAILS: Help
    FRIENDSHELP: Product
    FRIENDSHELPDETAILS: Help
    COURSEOPENCLASS: Texts<'classesId' | 'isBought'>
    ACTIVITYDETAILPOSTER: Poster
    SHOPDETAILPOSTER: Poster
    COUPONS: Meeting
    PLACEORDER: Texts<'productId'>
    productDetails: Product
    /**
     * A second key for the page of `productDetails`. Keep both entries the same, or the accepted
     * parameters would depend on the key that a caller happens to use.
     */
    PRODUCTdETAILS: Product
    COMMANDERHELP: Help
    PUZZLEPIECEDETAIL: Product
    PUZZLEPIECEREGIMENTS: Help & Texts<'handUserId'>
    SALEDETAIL: Product
    /**
     * Only the two free texts are packed; the region's parts are plain.
     */
    EDITORADDRESS: Texts<'id' | 'concat' | 'province' | 'city' | 'area' | 'isTacit' | 'isSkip'> &
      PackedTexts<'addressee' | 'address'>
    SHOPADDRESS: Texts<'id' | 'isSkip'>
    shopSuccess: Sold & Texts<'activity' | 'collageId'>
    ShopDetails: Product

    APPLIEDETAILS: Texts<'id' | 'stationProgressStr'>
    BOOKDETAIL: Texts<Sharer | 'id'>
    BOOKLISTEN: Texts<'id' | 'sectionId' | 'isSection'>
    ANSWERADD: Texts<'id'>
    DISCUSSCOMMENT: Texts<'id'>
    QUESTION_LIST: Texts<'id'>
    BUSINESSSERVICESDETAILS: Texts<Sharer | 'id'>
    CLOUMNDETAIL: Texts<'id'>
    MEMBERSERVE: Texts<'bookId'>
    SETTLEMENT: Texts<'id' | 'dredgeDay' | 'money' | 'bookId' | 'expireTime'>
    JOBINFORMATIONDETAILS: Material
    JOBINFORMATIONSEARCH: Material
    LIVEROOMDETAIL: Texts<Sharer | 'id' | 'livename'>
    MATCHEDDEGREEFORM: Texts<'stationId'>
    EXPECT: Texts<'isUpdate'>
    GUIDANCE: Texts<'stationId'>
    INTERVIEWFLOW: Texts<'stationId'>
    JOBDETAIL: Texts<Sharer | 'id' | 'stationId' | 'isInside'>
    MYINFO: Texts<'stationId' | 'testId' | 'stuTestId' | 'jobName'>
    /**
     * Accepts everything that `MYINFO` does, so that page's query can be spread into this one, but
     * not the other way round.
     */
    QUESTION: Texts<'stationId' | 'testId' | 'stuTestId' | 'jobName' | 'isHideTip' | 'isList'>
    SAVERESOURCE: Texts<'stationId'>
    JOB_RECRUITREADDETAIL: Texts<Sharer | 'id' | 'shareStuName'>
    BASICINFORMATION: Entry
    EDUCATION_EXPERIENCE: Entry
    SELF_INTRODUCTION: Entry & Texts<'isNew'>
    TRAININGRECORD: Entry
    WORK_EXPERIENCE: Entry
    SELECTSTATION: Texts<'selectTags'>

    teacher_card: Texts<'teacherInfoId' | 'oid' | 'sid' | 'licenseCode'>
    DYNAMICDETSIL: Texts<Sharer | 'comId' | 'id'>
    DYNAMICDETSILPOSTER: Poster
    INFORMATIONDETAILS: Material
    INFORMATIONSEARCH: Material
    officialWebsite: Texts<'itemId'>
    PRAISERANKING: Texts<'joinId' | 'dyType'>
    SEEKCHAT: { teacherInfo?: Packed<TeacherInfo> }

    ACHIEVEMENT: Texts<Sharer>
    /**
     * The same name as in `Poster`, but with another record inside: the two aren't
     * interchangeable.
     */
    CERTIFICATE: { item?: Packed<AchievementRecord> }
    ANSWERDETAIL: Punch & Texts<'subjecttype' | 'dayno'> & PackedTexts<'obsUrl' | 'punchname' | 'themename'>
    ANSWERRESULT: Punch
    PUNCHCALENDAR: Punch
    PUNCHXARDRESULT: Punch & Texts<'searchShow'>
    PUNCHCOMENT: Texts<'recordId' | 'currentCheckedDay'>
    /**
     * `cover` and `name` are plain here, unlike the packed ones in `MANUSCRIPTS`.
     */
    PUNCHDETAIL: Punch & Texts<Sharer | 'cover' | 'name'>
    /**
     * The entry below declares the same parameters for a page that is opened by path; change both
     * together.
     */
    PLANCLASSESPUNCHLIST: Titled & Texts<'themeId'>
    '/pagesPunch/pages/punchList/planclassesPunchList': Titled & Texts<'themeId'>
    RANKLIST: Punch

    DISCOUNT: Texts<'id'>
    FORMDETAILS: Texts<Sharer | 'id' | 'isUser'>

    '/pagesTimChat/pages/chat/index': Texts<'id' | 'type'> &
      PackedTexts<'toAccount' | 'subjectName' | 'avatar'>
    GROUPCHATHISTORYLIST: Texts<'senderId' | 'receiverId' | 'type'>
    TIMCHOOSESTUDENT: Texts<'pageType'>
    TIMCHOOSESCHEDULE: Texts<'pageType'>
    PLANFINISH: Figures
    PLANOPEN: Figures
    PLANRIGHT: Figures
    PLANSTARTCLASS: Figures
    PERSONREPORT: Texts<Lesson | 'score'>
  }
}
