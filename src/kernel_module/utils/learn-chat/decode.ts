/** Prepares chat messages for display, whether they were loaded or have just arrived. */
import { TYPES, type ImMessage } from '@/phone/messaging'
import type { HistoryMessage } from '../../api/paths'
import { currentUser, session } from '../../tools/calls/session'
import { isYes } from '../util/flag'
import { formatTime } from '../util/schoolTime'
import { asText, listOf, recordIn, recordOf } from './fields'
import { isMarkup, markupText } from './messageNodes'
import { inOrder } from './times'
import type { ConversationMessage, ConversationRecord, GroupMemberRecord, MessageContent } from './types'

/** The conversation that the messages belong to. */
export interface Talk {
  conversation: ConversationRecord
  members: GroupMemberRecord[]
}

/** Stored by the gateway, or newly arrived. */
export type GivenMessage = HistoryMessage | ConversationMessage

const IMAGE = 'IMG'
/** The school's own account. Only this one may name somebody else as the sender. */
const SERVICE = 'administrator'
/** Roles of the staff in a class group. */
export const memberRoles: Record<string, string> = { HEAD_TEACHER: '班主任', SUPERVISOR: '督学师' }
/** Members of all other types are learners. */
export const isStaff = ({ type }: Pick<GroupMemberRecord, 'type'>): boolean => !!memberRoles[type]

export const bareId = (id = ''): string => id.replace(/^(?:C2C|GROUP)/, '')

/** Formats a time as the gateway does. */
export const formatImTime = (seconds: number): string => formatTime(seconds * 1000)

/** The fields of a message as the gateway sends and stores it. */
export const bodyFields = {
  MsgType: asText,
  MsgContent: recordOf({ Text: asText, Data: asText, Ext: asText }),
}
/** The fields in `Ext`. */
export const cardFields = {
  title: asText,
  imgUrl: asText,
  linkUrl: asText,
  list: listOf(recordOf({ title: asText, linkUrl: asText })),
  score: asText,
}

const contentTypeOf = ({ MsgType, MsgContent }: ConversationMessage) =>
  MsgType !== TYPES.MSG_CUSTOM ? 'TEXT' : MsgContent?.Data === IMAGE ? IMAGE : 'TIM_CUSTOM_ELEM'

function senderOf({ from, nick, payload, conversationType }: ImMessage) {
  const named = recordIn(payload?.text, { senderId: asText, senderName: asText })
  if (from === SERVICE && named?.senderId) return named
  // In groups, the members have the names.
  return { senderId: from, senderName: conversationType === TYPES.CONV_GROUP ? undefined : nick }
}

function bodyOf({ payload, conversationType }: ImMessage) {
  const { text, data: Data, extension: Ext } = payload ?? {}
  // In groups, messages that phones send without the gateway belong to lessons.
  if (conversationType === TYPES.CONV_GROUP) return recordIn(text, { msgBody: recordOf(bodyFields) })?.msgBody
  return text ? recordIn(text, bodyFields) : { MsgType: TYPES.MSG_CUSTOM, MsgContent: { Data, Ext } }
}

/**
 * Converts a newly arrived message to the form of the gateway's history; `undefined` if it belongs to no chat. Any
 * phone can send such a text, so sender and time are those that the service names.
 */
export function arrivedMessage(message: ImMessage): ConversationMessage | undefined {
  const { ID, avatar, conversationID, conversationType, isRevoked, time } = message
  const body = bodyOf(message)
  if (!body?.MsgContent) return undefined
  return {
    ...senderOf(message),
    avatar,
    sendTime: formatImTime(time),
    time,
    contentType: contentTypeOf(body),
    content: JSON.stringify(body),
    id: ID,
    ID,
    conversationID,
    conversationType,
    isRevoked,
  }
}

/** Decided by account, because anybody can write anything into a message. */
function isFromStaff({ senderId }: ConversationMessage, { conversation, members }: Talk): boolean {
  const member = members.find(({ userId }) => userId === senderId)
  if (member) return isStaff(member)
  if (senderId === SERVICE) return true
  if (senderId === currentUser().id) return session.isTeacher
  // One side of a chat between two people is the school's.
  return conversation.type === TYPES.CONV_C2C && !session.isTeacher
}

/**
 * Only staff can send formatted texts, links and tasks. Learners send texts, pictures, mentions and welcomes, so other
 * cards of theirs show as plain text; so do the staff's until the members of the group have loaded.
 */
function contentOf(
  { Text, Data, Ext }: MessageContent,
  message: ConversationMessage,
  talk: Talk,
): MessageContent | undefined {
  const card = Ext ? recordIn(Ext, cardFields) : { title: Text }
  if (!card || isFromStaff(message, talk)) return card && { Text, Data, ...card }
  const { title, imgUrl } = card
  if (Data === IMAGE) return { Data, title, imgUrl }
  if (isMarkup(Data)) return { title: markupText(title) }
  // Welcomes show without their sender, who is only clear in a chat between two people.
  return talk.conversation.type === TYPES.CONV_GROUP && Data === 'WELCOME' ? { title } : { Text, Data, title }
}

function withSender(message: ConversationMessage, { conversation, members }: Talk): ConversationMessage {
  const { senderId, senderName } = message
  const user = currentUser()
  const own = senderId === user.id ? { avatar: user.photo } : {}
  if (conversation.type !== TYPES.CONV_GROUP) {
    const isPeer = conversation.avatar && senderId === bareId(conversation.id)
    return { ...message, ...(isPeer && { avatar: conversation.avatar }), ...own }
  }
  const member = members.find(({ userId }) => userId === senderId)
  if (!member) return { ...message, ...own }
  return {
    ...message,
    avatar: member.photo,
    senderName: senderName || member.userName,
    role: memberRoles[member.type],
    ...own,
  }
}

function decoded(message: ConversationMessage, talk: Talk): ConversationMessage | undefined {
  if (!message.content) return message
  const body = recordIn(message.content, bodyFields)
  if (!body?.MsgContent) return body && message
  const MsgContent = contentOf(body.MsgContent, message, talk)
  return MsgContent && withSender({ ...message, MsgType: body.MsgType, MsgContent }, talk)
}

/** Returns the messages oldest first, without those that can't be read. */
export function decodeMessages(messages: GivenMessage[], talk: Talk): ConversationMessage[] {
  const read = (message: GivenMessage) =>
    decoded({ ...message, isRevoked: isYes(message.isRevoked) }, talk) ?? []
  return inOrder(messages).flatMap(read)
}
