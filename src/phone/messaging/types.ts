export * from './errors'

/** What the service tells of. A handler gets the event's name and its `data`. */
export const EVENT = {
  SDK_READY: 'SDK_READY',
  SDK_NOT_READY: 'SDK_NOT_READY',
  MESSAGE_RECEIVED: 'MESSAGE_RECEIVED',
  CONVERSATION_LIST_UPDATED: 'CONVERSATION_LIST_UPDATED',
  GROUP_LIST_UPDATED: 'GROUP_LIST_UPDATED',
  GROUP_SYSTEM_NOTICE_RECEIVED: 'GROUP_SYSTEM_NOTICE_RECEIVED',
  PROFILE_UPDATED: 'PROFILE_UPDATED',
  BLACKLIST_UPDATED: 'BLACKLIST_UPDATED',
  ERROR: 'ERROR',
  KICKED_OUT: 'KICKED_OUT',
} as const

export type MessagingEvent = keyof typeof EVENT

export const TYPES = {
  CONV_C2C: 'C2C',
  CONV_GROUP: 'GROUP',
  MSG_TEXT: 'TIMTextElem',
  MSG_CUSTOM: 'TIMCustomElem',
  MSG_GRP_TIP: 'groupTip',
  MSG_GRP_SYS_NOTICE: 'groupNotice',
  MSG_GEO: 'place',
  GRP_PUBLIC: 'public',
  JOIN_OPTIONS_FREE_ACCESS: 'free',
  JOIN_STATUS_SUCCESS: 'joined',
  JOIN_STATUS_WAIT_APPROVAL: 'waiting',
} as const

export type ConversationType = 'C2C' | 'GROUP'

export interface ImPayload {
  /** of a text message */
  text?: string
  /** of a custom message: its kind, and a JSON text of its fields */
  data?: string
  extension?: string
}

export interface ImMessage {
  ID: string
  type: string
  payload?: ImPayload
  from: string
  /** a user or a group */
  to: string
  nick?: string
  avatar?: string
  isRevoked?: boolean
  /** as the receiver sees it: the type, then the group or the other person */
  conversationID: string
  conversationType: ConversationType
  /** in seconds */
  time: number
}

export interface ImProfile {
  userID: string
  nick: string
  avatar: string
}

export interface ImGroup {
  groupID: string
  name: string
  type?: string
}

export interface ImConversation {
  conversationID: string
  type: ConversationType
  unreadCount: number
  userProfile?: ImProfile
  groupProfile?: ImGroup
  lastMessage?: Partial<Pick<ImMessage, 'type' | 'payload' | 'isRevoked'>> & { lastTime?: number }
}

export interface NewMessage {
  to: string
  conversationType: ConversationType
  payload: ImPayload
}
