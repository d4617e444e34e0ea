import type { Flag } from '../../utils/util'
import type { Path } from '../path'

// Messaging and the live lesson's socket

/** How this app's user signs in to the messaging service. */
export interface TimInfo {
  sdkAppId: number
  /** a credential: it is never logged, stored or shown */
  userSig: string
}

/** Somebody in a class group. */
export interface GroupMemberRecord {
  userId: string
  userName: string
  photo?: string
  /** "SUPERVISOR", "HEAD_TEACHER" or a learner */
  type: string
  /** may not write, or is served no longer */
  statesQuiet?: Flag
  statesClose?: Flag
  groupId?: string
}

/** The same in the list of a group, where each has an id of the list's own. */
export interface ChatMember extends GroupMemberRecord {
  id: string
}

/** A message in the chat of a lesson or of a consultation, as the gateway keeps it. */
export interface StoredChatMessage {
  id: string
  sysType?: number | string
  messBody?: string
  fromId?: string
  fromName?: string
  fromPhoto?: string
  sendTime?: string
  /** of a course that was recommended */
  product?: PushedProduct
}

export interface PushedProduct {
  id: string
  name?: string
  coverImgUrl?: string
}

/** A message as the gateway keeps it. */
export interface HistoryMessage {
  id: string
  senderId: string
  senderName?: string
  /** the platform's date and time */
  sendTime: string
  /** "TEXT", "IMG" or "TIM_CUSTOM_ELEM" */
  contentType: string
  /** a JSON text of MsgType and MsgContent */
  content: string
  isRevoked?: boolean
}

/** What the teacher shows the class just now: 2 an exam, 3 the ranking, 4 the analysis, 0 and 1 the lesson alone. */
export interface ScheduleSocketTab {
  type: number
  /** the fields of this tab, as the live socket sends them */
  tabBody?: Record<string, unknown>
  /** this learner has finished the exam */
  finish?: boolean
}

export const timInfo = '/b/classes/wxapp/message/timInfo' as Path<TimInfo>

export const groupMessageList = '/b/classes/messageGroup' as Path<HistoryMessage[]>
export const singleMessageList = '/b/classes/messageSingle' as Path<HistoryMessage[]>
export const getTotalMemberList = '/b/classes/ss/classesGroupMember/members' as Path<GroupMemberRecord[]>

export const stuGroupSend = '/b/classes/ls/im/stu/sendGroup'
export const stuC2CSend = '/b/classes/ls/im/stu/sendP2p'
export const teacherGroupSend = '/b/classes/ls/im/teacher/sendGroup'
export const teacherC2CSend = '/b/classes/ls/im/teacher/sendP2p'

export const getScheduleSocketTab =
  '/b/classes/web/stu/socket/schedule/current/tab' as Path<ScheduleSocketTab>

// The copies that the gateway keeps
export const getAdviceMessageList = '/chat/getAdviceMessageList' as Path<StoredChatMessage[]>
export const getClassesMessageList = '/chat/getClassesMessageList'
export const getScheduleMessageList = '/chat/getScheduleMessageList' as Path<StoredChatMessage[]>
export const sendAdviceMessage = '/chat/sendAdviceMessage'
export const sendClassesMessage = '/chat/sendClassesMessage'
export const sendScheduleMessage = '/chat/sendScheduleMessage'
