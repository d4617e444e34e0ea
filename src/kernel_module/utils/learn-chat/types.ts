import type { ConversationType, ImConversation, ImProfile } from '@/phone/messaging'
import type { GroupMemberRecord, HistoryMessage } from '../../api/paths'
import type { Flag } from '../util'

export type { GroupMemberRecord }

/** A message in a class chat or a staff chat. `message-text` shows its texts. */
export interface ConversationMessage extends Partial<Omit<HistoryMessage, 'isRevoked'>> {
  isRevoked?: boolean
  /** the messaging service's id, the same as `id` for newly arrived messages */
  ID?: string
  /** when the messaging service received it, in seconds */
  time?: number
  groupId?: string
  receiverId?: string
  conversationID?: string
  conversationType?: ConversationType
  /** "TIMTextElem" or "TIMCustomElem" */
  MsgType?: string
  MsgContent?: MessageContent
  /** the sender's photo, and their role in a class group: "督学师" or "班主任" */
  avatar?: string
  role?: string
  /** the date to show above the message, if any */
  newTime?: string | null
  /** for own messages: "success" once it has arrived */
  status?: string
}

export interface MessageContent extends CardFields {
  /** for texts */
  Text?: string
  /** for other messages: the type, one of the texts in `CHAT_TYPE`, and its fields as JSON */
  Data?: string
  Ext?: string
  /** a voice message and its length with unit */
  voice?: { url: string; duration?: string }
}

/** Fields of cards and pictures, from `Ext`. */
export interface CardFields {
  title?: string
  imgUrl?: string
  linkUrl?: string
  list?: { title?: string; linkUrl?: string }[]
  score?: string
}

/** A conversation in the staff's list, or the one that a chat page has open. */
export interface ConversationRecord extends Partial<Omit<ImConversation, 'userProfile' | 'lastMessage'>> {
  /** "C2C" or "GROUP" plus the id; only the id in a learner's chat */
  id?: string
  name?: string
  /** A class has a group for each of its subjects, all with the same name. */
  subjectName?: string
  avatar?: string
  /** only staff may write */
  statesQuiet?: Flag
  peerReadTime?: number
  _isInfoCompleted?: boolean
  /** The staff's chat tab stores the learner's phone number in `gender` and their school in `selfSignature`. */
  userProfile?: ImProfile & { gender?: string; selfSignature?: string }
  lastMessage?: ImConversation['lastMessage'] & { _lastTime?: string; title?: string }
}

/** A message in a lesson's or consultation's chat, as it is sent. */
export interface ChatMessageRecord {
  to: string
  messBody: string
  userType: string
  licenseCode: string
  ctime: number
  /** a number from `CHAT_TYPE` */
  sysType?: number | string
  fromId?: string
  fromName?: string
  fromPhoto?: string
}

/** The same as it is emitted on the bus. Messages without text and custom messages have other fields. */
export interface FormattedChatMessage extends Partial<ChatMessageRecord> {
  /** for the learner's own messages, once the service has them */
  id?: string
  chatId?: string
  /** when the messaging service received it, in seconds */
  time?: number
  /** 1 for the service's own notices */
  isSystem?: 0 | 1
  isRevoked?: boolean
  /** for messages that the gateway sends in somebody's name */
  MsgType?: string
  MsgContent?: MessageContent
  /** for custom messages */
  type?: string
  title?: string
  imgUrl?: string
  url?: string
}

/** Payload of "chatMessage-" + conversation id: an object for JSON messages, otherwise a list with one message. */
export type ChatAnnouncement = { to: string; message: FormattedChatMessage } | FormattedChatMessage[]
