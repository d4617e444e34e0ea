/** Emits newly arrived messages on the bus, in the app's own form. */
import { bus } from '@/phone/bus'
import { TYPES, type ImMessage } from '@/phone/messaging'
import { useConversationStore } from '../../store/timModules/conversation'
import { arrivedMessage, bodyFields, decodeMessages } from './decode'
import { asText, recordIn } from './fields'
import type { FormattedChatMessage } from './types'

/**
 * A message of one of these types gets `isSystem: 1` in `formatMessage`, and any other gets 0.
 */
const system: string[] = [TYPES.MSG_GRP_TIP, TYPES.MSG_GEO, TYPES.MSG_GRP_SYS_NOTICE]
/** A revoked message arrives again with the same id, and is emitted once more. */
const seenMessageIds = new Set<string>()

/** The chats of lessons and consultations expect <br/> as line break. */
export const withBreaks = (text: string): string => text.replaceAll('\n', '<br/>')

const customFields = { type: asText, title: asText, imgUrl: asText, url: asText }
const recordFields = {
  ...bodyFields,
  messBody: asText,
  sysType: asText,
  userType: asText,
  fromName: asText,
  fromPhoto: asText,
}

/**
 * Text that holds a record yields its fields, and other text becomes `messBody` as a whole.
 * Without text, or if it is empty, the fields come from the custom payload's `extension`, provided
 * that `data` is set. What can't be read gives an empty object, which `formatMessage` can still
 * spread.
 */
function contentOf({ payload }: ImMessage): FormattedChatMessage {
  if (!payload?.text) return recordIn(payload?.data && payload.extension, customFields) ?? {}
  const { messBody, ...content } = recordIn(payload.text, recordFields) ?? { messBody: asText(payload.text) }
  return messBody === undefined ? content : { ...content, messBody: withBreaks(messBody) }
}

export function formatMessage(message: ImMessage): FormattedChatMessage {
  // The content is spread first, so the sender's id, the time and the message id come from the
  // message itself. Name and photo work the other way round: the content's win, and an empty one
  // falls back to the profile.
  const content = contentOf(message)
  return {
    ...content,
    isSystem: system.includes(message.type) ? 1 : 0,
    fromId: message.from,
    fromPhoto: content.fromPhoto || message.avatar,
    fromName: content.fromName || message.nick,
    chatId: message.ID,
    time: message.time,
    isRevoked: message.isRevoked,
  }
}

function announce(message: ImMessage): void {
  const { ID, isRevoked } = message
  // The set keeps two keys for a message, such as `m1` and `m1 revoked`. The revocation therefore
  // passes once although `m1` is known, and a repeated delivery of either stops here.
  const seen = isRevoked ? `${ID} revoked` : ID
  if (seenMessageIds.has(seen)) return
  seenMessageIds.add(seen)
  const formatted = formatMessage(message)
  // No fields are requested, because this only asks whether the text is a record. It decides the
  // form in which listeners get the message.
  const isRecord = !!recordIn(message.payload?.text, {})
  bus.emit(
    `chatMessage-${message.conversationID}`,
    isRecord ? { to: message.to, message: formatted } : [formatted],
  )
}

/** The same for class chats, in the form of the gateway's history. */
function emitNewChatMessages(messages: ImMessage[]): void {
  const { currentConversation: conversation, currentMemberList: members } = useConversationStore()
  const arrived = messages.flatMap((message) => arrivedMessage(message) ?? [])
  for (const message of decodeMessages(arrived, { conversation, members })) {
    if (message.conversationType !== conversation.type) continue
    bus.emit(`TIMNewChatMessage-${message.conversationID}`, [message])
  }
}

export function handleMessageReceived({ data }: { data: ImMessage[] }): void {
  for (const message of data) announce(message)
  emitNewChatMessages(data)
}
