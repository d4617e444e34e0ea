/** The app's events. Types alone: nothing imports this file, and no page grows by it. */
import type { ArticleComment, ExamPoints, TeacherInfo } from '../api/paths'
import type { Choice, ScheduleChoice } from '../store/timModules/planClassesSchedule'
import type { RefreshWay } from '../tools/pages/pageList'
import type { ChatAnnouncement, ConversationMessage, FormattedChatMessage } from '../utils/learn-chat/types'

declare module '@/phone/bus' {
  interface Events {
    // Messaging. The names of a chat's events end in its type and id: "C2C" or "GROUP", and whom or which it is with.
    SDK_READY: []
    [arrived: `chatMessage-${string}`]: [ChatAnnouncement]
    [arrivedInClass: `TIMNewChatMessage-${string}`]: [ConversationMessage[]]
    [sent: `newChatMessage-${string}`]: [ConversationMessage]
    [page: `newhistoryChatMessage-${string}`]: [ConversationMessage[]]
    [pageAgain: `reloadHistoryChatMessage-${string}`]: [ConversationMessage[]]
    [servicePage: `historyChatMessage-${string}`]: [
      messages: FormattedChatMessage[],
      nextReqMessageID: string,
    ]
    loadMessageComplete: [true]

    // The home page and the school's website.
    updataIndex: [way?: RefreshWay]
    orgUpdataIndex: []
    getOrgDynamic: []
    getlike: []
    teacherInfoUpdate: []
    changeTearchBtnShow: []
    getCardTeacherInfo: [TeacherInfo]

    // What could not be loaded.
    loadAllFailed: []

    // Sounds and videos.
    pauseVideo: []
    timeUpdate: [{ currentTime?: number }]
    resList: [{ msg: false }]
    lessonTabTap: []

    // What was sent or shared.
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

    // What was chosen on a page of its own, for the page below.
    imagebrowse: [page: number]
    chooseTimClasses: [Choice[]]
    chooseTimClassesSchedule: [ScheduleChoice]
    chooseTimJob: [Choice[]]
    chooseTimMessage: [Choice[]]
    chooseTimStudent: [Choice[]]
    chooseTimStudentClasses: [Choice[]]
  }
}
