/** The events on the app's bus. Types only, so this file adds nothing to the bundle. */
import type { ArticleComment, ExamPoints, TeacherInfo } from '../api/paths'
import type { Choice, ScheduleChoice } from '../store/timModules/planClassesSchedule'
import type { RefreshWay } from '../tools/pages/pageList'
import type { ChatAnnouncement, ConversationMessage, FormattedChatMessage } from '../utils/learn-chat/types'

declare module '@/phone/bus' {
  interface Events {
    // Messaging. The names of chat events end with "C2C" or "GROUP" and the id of the person or group.
    SDK_READY: []
    CONVERSATION_LIST_UPDATED: []
    [arrived: `chatMessage-${string}`]: [ChatAnnouncement]
    [arrivedInClass: `TIMNewChatMessage-${string}`]: [ConversationMessage[]]
    /** The phone doesn't know which message it was: load the history of that time (in seconds) again. */
    [revoked: `messageRevoked-${string}`]: [time?: number]
    [sent: `newChatMessage-${string}`]: [ConversationMessage]
    [page: `newhistoryChatMessage-${string}`]: [ConversationMessage[]]
    [pageAgain: `reloadHistoryChatMessage-${string}`]: [ConversationMessage[]]
    [servicePage: `historyChatMessage-${string}`]: [
      messages: FormattedChatMessage[],
      nextReqMessageID: string,
    ]
    loadMessageComplete: [true]

    // home page and the school's website
    updataIndex: [way?: RefreshWay]
    orgUpdataIndex: []
    getOrgDynamic: []
    getlike: []
    teacherInfoUpdate: []
    changeTearchBtnShow: []
    getCardTeacherInfo: [TeacherInfo]

    // failed requests
    retryFailedLoads: []

    // audio and video
    pauseVideo: []
    timeUpdate: [{ currentTime?: number; isStopped?: boolean }]
    resList: [{ msg: false }]
    lessonTabTap: []

    // submitting and sharing
    /** The page that sells it leads on. */
    purchased: [page: string]
    /** `undefined`: the response with the points was lost. */
    paperArrived: [examId: string, points?: ExamPoints | null]
    submitComment: [
      written?: {
        parentId: string
        content: string
        popupRootItem?: ArticleComment
        replyToItem?: ArticleComment
      },
    ]
    shareCircle: []
    shareShop: []
    sharePunch: []
    canvasShow: [{ msg: true }]
    hide: [{ msg: false }]
    timeup: []
    liveWatchContent: [{ contextid: string; contextname?: string; contexttype: number | string }]
    discuss_add: [question: unknown]
    discuss_answer_add: [{ answer_return: unknown }]
    discuss_addCommentNum: [{ id: string; addCommentNum: number }]

    // choices that a page returns to the one below
    imagebrowse: [page: number]
    chooseTimClasses: [Choice[]]
    chooseTimClassesSchedule: [ScheduleChoice]
    chooseTimJob: [Choice[]]
    chooseTimMessage: [Choice[]]
    chooseTimStudent: [Choice[]]
    chooseTimStudentClasses: [Choice[]]
  }
}
