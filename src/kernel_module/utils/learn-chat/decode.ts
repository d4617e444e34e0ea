/** Prepares chat messages for display, whether they were loaded or have just arrived. */
import { TYPES, type ImMessage } from '@/phone/messaging'
import { normalize } from '../../tools/calls/normalize'
import { currentUser } from '../../tools/calls/session'
import { formatTime } from '../util/schoolTime'
import { inOrder } from './times'
import type {
  CardFields,
  ConversationMessage,
  ConversationRecord,
  GroupMemberRecord,
  MessageContent,
} from './types'

/** The conversation that the messages belong to. */
export interface Talk {
  conversation: ConversationRecord
  members: GroupMemberRecord[]
}

const IMAGE = 'IMG'
/** Roles of the staff in a class group. */
export const memberRoles: Record<string, string> = { HEAD_TEACHER: '班主任', SUPERVISOR: '督学师' }

/** Parses a JSON object. Returns `undefined` for any other text. */
export function recordIn<T extends object>(text: unknown): Partial<T> | undefined {
  if (typeof text !== 'string') return undefined
  try {
    const value = normalize(JSON.parse(text) as unknown)
    return typeof value === 'object' && value !== null ? value : undefined
  } catch {
    return undefined
  }
}

export const bareId = (id = ''): string => id.replace(/^(?:C2C|GROUP)/, '')

/** Formats a time as the gateway does. */
export const formatImTime = (seconds: number): string => formatTime(seconds * 1000)

interface PlatformMessage extends ConversationMessage {
  msgBody?: Pick<ConversationMessage, 'MsgType' | 'MsgContent'>
}

const contentTypeOf = ({ MsgType, MsgContent }: ConversationMessage) =>
  MsgType !== TYPES.MSG_CUSTOM ? 'TEXT' : MsgContent?.Data === IMAGE ? IMAGE : 'TIM_CUSTOM_ELEM'

/**
 * Converts a newly arrived message to the form of the gateway's history; `undefined` if it belongs to no chat. Any
 * phone can send such a text, so the sender is the one that the service names, not the one in the text.
 */
export function arrivedMessage(message: ImMessage): ConversationMessage | undefined {
  const { ID, from, nick, avatar, payload, conversationID, conversationType, isRevoked, time } = message
  const isGroup = conversationType === TYPES.CONV_GROUP
  // In groups, messages that phones send without the gateway belong to lessons.
  const sent: PlatformMessage | undefined =
    payload?.text || isGroup
      ? recordIn<PlatformMessage>(payload?.text)
      : { MsgType: TYPES.MSG_CUSTOM, MsgContent: { Data: payload?.data, Ext: payload?.extension } }
  const body = isGroup ? sent?.msgBody : sent
  if (!sent || !body?.MsgContent) return undefined
  const { MsgType, MsgContent } = body
  return {
    senderId: from,
    senderName: isGroup ? undefined : nick,
    namedSender: isGroup ? { senderId: sent.senderId, senderName: sent.senderName } : undefined,
    avatar,
    sendTime: sent.sendTime ?? formatImTime(time),
    time,
    contentType: sent.contentType ?? contentTypeOf(body),
    content: JSON.stringify({ MsgType, MsgContent }),
    id: ID,
    ID,
    conversationID,
    conversationType,
    isRevoked,
  }
}

function cardFields({ Ext, Text }: MessageContent): CardFields {
  if (!Ext) return { title: Text }
  const fields = recordIn<CardFields>(Ext)
  if (!fields) throw new SyntaxError('a card without fields')
  const { title, imgUrl, linkUrl, list, score } = fields
  return { title, imgUrl, linkUrl, list, score }
}

/** The school's service account forwards messages but is no member of the group: the text names the real sender. */
function writerOf({ senderId, namedSender }: ConversationMessage, members: GroupMemberRecord[]) {
  const isPassedOn = members.length > 0 && !members.some(({ userId }) => userId === senderId)
  return isPassedOn && namedSender?.senderId ? namedSender : {}
}

function withSender(found: ConversationMessage, { conversation, members }: Talk): ConversationMessage {
  const message = { ...found, ...writerOf(found, members) }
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
  const body = recordIn<ConversationMessage>(message.content)
  if (!body) return undefined
  if (!body.MsgContent) return message
  try {
    const MsgContent = { ...body.MsgContent, ...cardFields(body.MsgContent) }
    return withSender({ ...message, MsgType: body.MsgType, MsgContent }, talk)
  } catch {
    return undefined
  }
}

/** Returns the messages oldest first, without those that can't be read. */
export function decodeMessages(messages: ConversationMessage[], talk: Talk): ConversationMessage[] {
  return inOrder(messages).flatMap((message) => decoded(message, talk) ?? [])
}
