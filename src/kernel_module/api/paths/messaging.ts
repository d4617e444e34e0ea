import type { Flag } from '../../utils/util'
import type { Path } from '../path'

// Messaging and the live lesson's socket

/** How the user signs in to the messaging service. */
export interface TimInfo {
  sdkAppId: number | string
  /** a credential: never log, store or show it */
  userSig: string
}

/** A member of a class group. */
export interface GroupMemberRecord {
  userId: string
  userName?: string
  photo?: string
  /** "SUPERVISOR", "HEAD_TEACHER", otherwise a learner */
  type: string
  /** whether the member is muted, and whether their private chat is closed */
  statesQuiet?: Flag
  statesClose?: Flag
  groupId?: string
}

/** A member in a group's list, which has ids of its own. */
export interface ChatMember extends GroupMemberRecord {
  id: string
}

/** A message in a lesson's or consultation's chat, as the gateway stores it. */
export interface StoredChatMessage {
  id: string
  sysType?: number | string
  messBody?: string
  fromId?: string
  fromName?: string
  fromPhoto?: string
  sendTime?: string
  /** for a recommended course */
  product?: PushedProduct
}

export interface PushedProduct {
  id: string
  name?: string
  coverImgUrl?: string
}

/** A message in a class group or private chat, as the gateway stores it. */
export interface HistoryMessage {
  id: string
  senderId: string
  senderName?: string
  /** in the schools' time zone (UTC+8) */
  sendTime: string
  /** "TEXT", "IMG" or "TIM_CUSTOM_ELEM" */
  contentType: string
  /** JSON with MsgType and MsgContent */
  content: string
  isRevoked?: Flag
}

/**
 * What the teacher currently shows the class. 2: an exam, 3: the ranking, 4: the analysis, 0 and 1: only the lesson.
 */
export interface ScheduleSocketTab {
  type: number
  /** the tab's fields, as the live socket sends them */
  tabBody?: Record<string, unknown>
  /** whether the learner has finished the exam */
  finish?: Flag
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

// The gateway's copies of chat messages
export const getAdviceMessageList = '/chat/getAdviceMessageList' as Path<StoredChatMessage[]>
export const getClassesMessageList = '/chat/getClassesMessageList'
export const getScheduleMessageList = '/chat/getScheduleMessageList' as Path<StoredChatMessage[]>
export const sendAdviceMessage = '/chat/sendAdviceMessage'
export const sendClassesMessage = '/chat/sendClassesMessage'
export const sendScheduleMessage = '/chat/sendScheduleMessage'
