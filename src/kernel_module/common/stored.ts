/** The keys and types in the phone's storage. Types only, so this file adds nothing to the bundle. */
import type { PushMessage } from '@/phone/push'
import type {
  BoardItem,
  City,
  EbookEntry,
  HeardPlace,
  Labels,
  LiveRoomEntry,
  OrgIntroduction,
  StudentContact,
  Task,
  TeacherInfo,
} from '../api/paths'
import type { ExamProgress } from '../exam/progress'
import type { Payment } from '../pay/proof'
import type { DownloadProgress } from '../plvVodPlugin'
import type { ClassMap } from '../store/modules/classesOfflineVideo'
import type { Profile } from '../store/timModules/userProfile'
import type {
  AstrictModule,
  CodeSuitGroup,
  Membership,
  NavigationItem,
  PlanClass,
  TabLabel,
} from '../store/types'
import type { LoginType } from '../store/user/state'
import type { UserInfo } from '../tools/calls/session'
import type { ConversationMessage, ConversationRecord, GroupMemberRecord } from '../utils/learn-chat/types'
import type { KeptByPlace } from '../tools/unsent'
import type { DocumentPage } from './pageOptions'
import type { Paged } from '../utils/util'
import type { OrgInfo } from './appInfo'

/** By an id. */
type ById<T> = Record<string, T | undefined>

declare module '@/phone/storage' {
  interface Stored {
    // the session and the user's data
    hasLogin: boolean
    userInfo: UserInfo
    loginUserInfo: UserInfo
    loginType: LoginType
    currentIdentity: string
    orgInfo: OrgInfo
    tabBar: NavigationItem[]
    tabBarConfig: TabLabel[]
    astrictModuleList: AstrictModule[]
    teacherInfo: TeacherInfo
    memberInfo: Membership
    studyVip: Membership
    trackedUser: string | undefined

    // data of the phone
    /** "1": the user has agreed */
    agreement: '0' | '1'
    /** the app was in review mode when it last ran */
    checkStatus: boolean
    visitPages: string[]
    hasUserInfoPermission: boolean
    hasUserPromotion: true
    unReadNoticeList: PushMessage[]

    // labels for codes
    dict: ById<Labels>
    dictMap: ById<Labels>
    storage_city: City[]
    storage_experYear: Labels
    storage_education: Labels

    // cached data of the home page, shown until the new ones have loaded
    bannerShape: number
    teachInfo: TeacherInfo | null
    ebookList: { matEbookVOs?: EbookEntry[] } | null
    integralCenter: Task[] | null
    orgNameAndLabel: OrgIntroduction

    // choices for the next page or the next visit
    presentModelIndex: number
    searchId: number | string
    templateId: number | string
    tagIndex: number
    nextIndex: number
    /** category and subject of the questions; an empty id means all */
    searchDetail: { sid: string; sname: string; subjectId: string; subjectName: string }
    curPlanclasses: PlanClass
    getStuPlanClasses: BoardItem[]
    planclassesIds: string
    classCurriculum: {
      planclassesCode?: string
      /** the packages that the code offers */
      data?: CodeSuitGroup[]
      courseType?: string
      courseTypeName?: string
      suitId?: string
      selectClass?: { list?: PlanClass[] }
      planclassesId?: string
      planclassesName?: string
    }
    resourceByScheduleList: DocumentPage[]

    // unsent texts and running requests, by learner
    unsent: Record<string, KeptByPlace>

    // payments that the school may not know about yet, of all learners
    payments: Payment[]

    // started exams, by learner and exam
    [exam: `examAnswer ${string}`]: ExamProgress

    // the lesson that plays in a small window
    isNeedVideoPlayer: true
    activityStatus: number | undefined
    videoUrl: string
    currentTime: number
    isVideoStopped: boolean

    // playback positions: seconds of recordings, and the place in an audiobook that the backend doesn't have yet
    offlineWatchTime: ById<number>
    liveWatchTime: ById<number>
    /** `follows`: places that the backend may have had before this one */
    ebookPlace: Partial<HeardPlace> & { userId?: string; follows?: string[] }

    // Downloads: lessons by learner, videos by the video service's id, audio by its id.
    classVideoMapAllUser: ById<ClassMap>
    progressVid: ById<DownloadProgress>
    audioDownMap: Record<string, { id: string; url: string; title: string }>

    // Live rooms: the last page of the list with all rows so far, and new likes.
    liveListSwiper: Partial<Paged<Pick<LiveRoomEntry, 'id'>>> & { current?: number; size?: number }
    isLikeLive: ById<Pick<LiveRoomEntry, 'isLike' | 'likeNum'>>

    // messaging
    myInfo: Profile
    timInfo: { tmUserId: string }
    /** the last teacher to whom the app has introduced the learner */
    c2cChatFirstSend: string
    groupList: { groupID: string; name: string }[]
    conversationIdName: StudentContact[]
    allConversation: ConversationRecord[]
    currentConversation: ConversationRecord
    currentMessageList: ConversationMessage[]
    currentMemberList: GroupMemberRecord[]
  }
}
