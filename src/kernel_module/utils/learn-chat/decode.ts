/** Makes the messages of a chat ready to show, wherever they come from. */
import { TYPES, type ImMessage } from '@/phone/messaging'
import { currentUser } from '../../tools/calls/session'
import { formatTime } from '../util/date'
import { inOrder } from './times'
import type {
  CardFields,
  ConversationMessage,
  ConversationRecord,
  GroupMemberRecord,
  MessageContent,
} from './types'

/** The conversation that messages are shown in. */
export interface Talk {
  conversation: ConversationRecord
  members: GroupMemberRecord[]
}

const IMAGE = 'IMG'
/** What the staff are in a class group. */
export const memberRoles: Record<string, string> = { HEAD_TEACHER: '班主任', SUPERVISOR: '督学师' }

/** The record that a JSON text holds; nothing for any other text. */
export function recordIn<T extends object>(text: unknown): Partial<T> | undefined {
  if (typeof text !== 'string') return undefined
  try {
    const value = JSON.parse(text) as unknown
    return typeof value === 'object' && value !== null ? value : undefined
  } catch {
    return undefined
  }
}

export const bareId = (id = ''): string => id.replace(/^(?:C2C|GROUP)/, '')

/** In the phone's own time, as the gateway writes it. */
export const formatImTime = (seconds: number): string => formatTime(seconds * 1000)

interface PlatformMessage extends ConversationMessage {
  msgBody?: Pick<ConversationMessage, 'MsgType' | 'MsgContent'>
}

const contentTypeOf = ({ MsgType, MsgContent }: ConversationMessage) =>
  MsgType !== TYPES.MSG_CUSTOM ? 'TEXT' : MsgContent?.Data === IMAGE ? IMAGE : 'TIM_CUSTOM_ELEM'

/** A message that has just arrived, as the gateway's history will have it; nothing for one that belongs to no chat. */
export function arrivedMessage(message: ImMessage): ConversationMessage | undefined {
  const { ID, from, nick, avatar, payload, conversationID, conversationType, isRevoked, time } = message
  const isGroup = conversationType === TYPES.CONV_GROUP
  // In a group, what a phone sends past the gateway is for lessons.
  const sent: PlatformMessage | undefined =
    payload?.text || isGroup
      ? recordIn<PlatformMessage>(payload?.text)
      : { MsgType: TYPES.MSG_CUSTOM, MsgContent: { Data: payload?.data, Ext: payload?.extension } }
  const { msgBody, ...record } = sent ?? {}
  const body = isGroup ? msgBody : record
  if (!body?.MsgContent) return undefined
  return {
    senderId: from,
    senderName: isGroup ? undefined : nick,
    avatar,
    sendTime: formatImTime(time),
    contentType: contentTypeOf(body),
    content: JSON.stringify({ MsgType: body.MsgType, MsgContent: body.MsgContent }),
    ...record,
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

/** Oldest first. A message that cannot be read is left out. */
export function decodeMessages(messages: ConversationMessage[], talk: Talk): ConversationMessage[] {
  return inOrder(messages).flatMap((message) => decoded(message, talk) ?? [])
}
