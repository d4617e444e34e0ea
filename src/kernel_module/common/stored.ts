/** What the app keeps on the phone. Types alone: nothing imports this file, and no page grows by it. */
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
} from '../api/paths'
import type { ExamProgress } from '../exam/progress'
import type { DownloadProgress } from '../plvVodPlugin'
import type { ClassMap } from '../store/modules/classesOfflineVideo'
import type { Profile } from '../store/timModules/userProfile'
import type {
  AstrictModule,
  CodeSuitGroup,
  Membership,
  NavigationItem,
  OrgInfo,
  PlanClass,
  TabLabel,
  TeacherInfo,
  UserInfo,
} from '../store/types'
import type { LoginType } from '../store/user/state'
import type { ConversationMessage, ConversationRecord, GroupMemberRecord } from '../utils/learn-chat/types'
import type { KeptByPlace } from '../tools/unsent'
import type { DocumentPage } from './pageOptions'
import type { Paged } from '../utils/util'

/** By the id of what they belong to. */
type ById<T> = Record<string, T | undefined>

declare module '@/phone/storage' {
  interface Stored {
    // Who is signed in, and what the gateway knows of them.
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

    // The phone's own.
    /** "1": agreed to */
    agreement: '0' | '1'
    /** The app was in review when it was last open. */
    checkStatus: boolean
    visitPages: string[]
    hasUserInfoPermission: boolean
    hasUserPromotion: true
    unReadNoticeList: PushMessage[]
    untappedNotices: PushMessage[]

    // Labels of codes.
    dict: ById<Labels>
    dictMap: ById<Labels>
    storage_city: City[]
    storage_experYear: Labels
    storage_education: Labels

    // The home page's last answers, shown until the next ones are there.
    bannerShape: number
    teachInfo: TeacherInfo | null
    ebookList: { matEbookVOs?: EbookEntry[] } | null
    integralCenter: Task[] | null
    orgNameAndLabel: OrgIntroduction

    // What was chosen, for the next page or the next visit.
    presentModelIndex: number
    searchId: number | string
    templateId: number | string
    tagIndex: number
    nextIndex: number
    /** category and subject of the questions on show; an empty id is all */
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

    // What was typed or is on its way, by learner.
    unsent: Record<string, KeptByPlace>

    // Exams that were begun, by their ids.
    examAnswer: Record<string, ExamProgress>

    // The lesson that goes on in a small window.
    isNeedVideoPlayer: true
    activityStatus: number | undefined
    videoUrl: string
    currentTime: number

    // How far (in seconds) a recording was watched, and a book heard that the platform does not know of yet.
    offlineWatchTime: ById<number>
    liveWatchTime: ById<number>
    /** `follows`: the places that the platform may have had before this one */
    ebookPlace: Partial<HeardPlace> & { userId?: string; follows?: string[] }

    // Downloads: by learner, by the vendor's id of the video, by the id of the sound.
    classVideoMapAllUser: ById<ClassMap>
    progressVid: ById<DownloadProgress>
    audioDownMap: Record<string, { id: string; url: string; title: string }>

    // Live rooms: the page that was listed last, with the rows of all before it, and what was liked since.
    liveListSwiper: Partial<Paged<Pick<LiveRoomEntry, 'id'>>> & { current?: number; size?: number }
    isLikeLive: ById<Pick<LiveRoomEntry, 'isLike' | 'likeNum'>>

    // Messaging.
    myInfo: Profile
    timInfo: { tmUserId: string }
    /** the teacher who was last told who writes */
    c2cChatFirstSend: string
    groupList: { groupID: string; name: string }[]
    conversationIdName: StudentContact[]
    allConversation: ConversationRecord[]
    currentConversation: ConversationRecord
    currentMessageList: ConversationMessage[]
    currentMemberList: GroupMemberRecord[]
  }
}
