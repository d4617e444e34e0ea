export * from './errors'

/** The service's events. A handler gets the event's name and its `data`. */
export const EVENT = {
  SDK_READY: 'SDK_READY',
  SDK_NOT_READY: 'SDK_NOT_READY',
  MESSAGE_RECEIVED: 'MESSAGE_RECEIVED',
  MESSAGE_REVOKED: 'MESSAGE_REVOKED',
  CONVERSATION_LIST_UPDATED: 'CONVERSATION_LIST_UPDATED',
  GROUP_LIST_UPDATED: 'GROUP_LIST_UPDATED',
  GROUP_SYSTEM_NOTICE_RECEIVED: 'GROUP_SYSTEM_NOTICE_RECEIVED',
  PROFILE_UPDATED: 'PROFILE_UPDATED',
  BLACKLIST_UPDATED: 'BLACKLIST_UPDATED',
  ERROR: 'ERROR',
  KICKED_OUT: 'KICKED_OUT',
  NET_STATE_CHANGE: 'NET_STATE_CHANGE',
} as const

export type MessagingEvent = keyof typeof EVENT

/**
 * The `data` of MESSAGE_REVOKED: where and when (in seconds) this message was sent. The client has never received it. Other
 * revoked messages arrive again instead, with `isRevoked`.
 */
export interface RevokedMessage {
  conversationID: string
  time?: number
}

/** The `data` of KICKED_OUT: the signature has expired, or else the user has signed in on another phone. */
export interface KickedOut {
  isExpired: boolean
}

/** The `data` of NET_STATE_CHANGE: the connection was lost, or is there (again). */
export interface NetState {
  isConnected: boolean
}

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
  /** In a busy group, the service drops these messages first. */
  MSG_PRIORITY_LOWEST: 'lowest',
} as const

export type ConversationType = 'C2C' | 'GROUP'

export interface ImPayload {
  /** for text messages */
  text?: string
  /** for custom messages: the kind, and the fields as JSON */
  data?: string
  extension?: string
}

export interface ImMessage {
  ID: string
  type: string
  payload?: ImPayload
  from: string
  /** a user's or a group's ID */
  to: string
  nick?: string
  avatar?: string
  isRevoked?: boolean
  /** the type, followed by the ID of the group or the other user */
  conversationID: string
  conversationType: ConversationType
  /** in seconds */
  time: number
  priority?: string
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
  lastMessage?: Partial<Pick<ImMessage, 'type' | 'payload' | 'isRevoked'>> & {
    lastTime?: number
    /** the message's number in its group */
    lastSequence?: number
  }
}

export interface NewMessage {
  to: string
  conversationType: ConversationType
  payload: ImPayload
  priority?: string
}

/** The service's calls, with the `data` of their responses. */
export interface Calls {
  sendMessage: (message: ImMessage) => { message: ImMessage }
  searchGroupByID: (group: { groupID: string }) => { group: ImGroup }
  /** `group` is missing if the user is already a member or has to wait for approval. */
  joinGroup: (group: { groupID: string; type: string }) => { status: string; group?: ImGroup }
  createGroup: (group: { groupID: string; type: string; name: string; joinOption: string }) => {
    group: ImGroup
  }
  /** The newest messages, or those before `nextReqMessageID`. The service may ignore `count`. */
  getMessageList: (page: { conversationID: string; count: number; nextReqMessageID: string }) => {
    messageList: ImMessage[]
    nextReqMessageID: string
  }
  /** The first messages of a group after the one numbered `sequence`. At the end, `lastSequence` stops growing. */
  getLaterMessages: (page: { groupID: string; sequence: number }) => {
    messageList: ImMessage[]
    lastSequence: number
  }
  getConversationProfile: (conversation: { conversationID: string }) => { conversation: ImConversation }
  getConversationList: () => { conversationList: ImConversation[] }
  getGroupMemberList: (page: { groupID: string; count: number; offset: number }) => {
    memberList: ImProfile[]
  }
  getUserProfile: (users: { userIDList: string[] }) => ImProfile[]
  setMessageRead: (conversation: { conversationID: string }) => unknown
}
