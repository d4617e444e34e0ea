import type { ConversationType, ImConversation, ImProfile } from '@/phone/messaging'
import type { GroupMemberRecord, HistoryMessage } from '../../api/paths'
import type { Flag } from '../util'

export type { GroupMemberRecord }

/** What class chats and the staff's chats show. Texts are plain: `messageNodes` prepares them for the screen. */
export interface ConversationMessage extends Partial<HistoryMessage> {
  /** the messaging service's own id, the same as `id` */
  ID?: string
  groupId?: string
  receiverId?: string
  conversationID?: string
  conversationType?: ConversationType
  /** "TIMTextElem" or "TIMCustomElem" */
  MsgType?: string
  MsgContent?: MessageContent
  /** the sender's photo, and what they are in a class group: "督学师" or "班主任" */
  avatar?: string
  role?: string
  /** whom the text of one that has just arrived names as its writer */
  namedSender?: Pick<ConversationMessage, 'senderId' | 'senderName'>
  /** the line with date and time above the message, where there is one */
  newTime?: string | null
  /** of an own message: "success" once it has arrived */
  status?: string
}

export interface MessageContent extends CardFields {
  /** of a text */
  Text?: string
  /** of any other message: its kind, one of the texts in `CHAT_TYPE`, and a JSON text of its fields */
  Data?: string
  Ext?: string
  /** what somebody has recorded, and how long it is, as text with its unit */
  voice?: { url: string; duration?: string }
}

/** What cards and pictures bring along in `Ext`. */
export interface CardFields {
  title?: string
  imgUrl?: string
  linkUrl?: string
  list?: { title?: string; linkUrl?: string }[]
  score?: number | string
}

/** A conversation in the list of the staff, or one that a chat page has opened. */
export interface ConversationRecord extends Partial<Omit<ImConversation, 'userProfile' | 'lastMessage'>> {
  /** "C2C" or "GROUP" and the id; a learner's chat has the bare id here */
  id?: string
  name?: string
  avatar?: string
  /** nobody but the staff may write */
  statesQuiet?: Flag
  peerReadTime?: number
  _isInfoCompleted?: boolean
  /** The staff's chat tab puts the learner's phone number and school into `gender` and `selfSignature`. */
  userProfile?: ImProfile & { gender?: string; selfSignature?: string }
  lastMessage?: ImConversation['lastMessage'] & { _lastTime?: string; title?: string }
}

/** A message in the chat of a lesson or of a consultation, as it travels. */
export interface ChatMessageRecord {
  to: string
  messBody: string
  userType: string
  licenseCode: string
  ctime: number
  /** a number of `CHAT_TYPE` */
  sysType?: number | string
  fromId?: string
  fromName?: string
  fromPhoto?: string
}

/** The same as it is announced. One without text, or of another kind, has other fields in place of the record's. */
export interface FormattedChatMessage extends Partial<ChatMessageRecord> {
  /** of the learner's own message, once the service has it */
  id?: string
  chatId?: string
  /** 1 for what the service itself has to say */
  isSystem?: 0 | 1
  isRevoked?: boolean
  /** of what the gateway sends in somebody's name */
  MsgType?: string
  MsgContent?: MessageContent
  /** of a custom message */
  type?: string
  title?: string
  imgUrl?: string
  url?: string
}

/** What "chatMessage-" + conversation id announces: a record for JSON texts, else a list of one. */
export type ChatAnnouncement = { to: string; message: FormattedChatMessage } | FormattedChatMessage[]
