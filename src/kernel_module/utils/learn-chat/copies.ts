import { useBus } from '@/phone/bus'
import type { StoredChatMessage } from '../../api/paths'
import { currentUser } from '../../tools/calls/session'
import { asSize, asText, recordIn } from './fields'
import { useChatHistory, type ChatHistory, type HistorySource } from './history'
import type { FormattedChatMessage } from './types'

/** Either the gateway's copy with its own `id`, or a newly arrived message with the messaging service's `chatId`. */
export type CopiedMessage = Partial<StoredChatMessage> & FormattedChatMessage

/** The text as it was typed. */
export const textOf = ({ messBody }: CopiedMessage): string =>
  String(messBody ?? '').replaceAll('<br/>', '\n')

/** A picture with its size, or a voice message with its duration. */
const fileFields = { url: asText, w: asSize, h: asSize, duration: asText }

/** The picture or voice message, which is sent as JSON. Empty if that is invalid. */
export const fileIn = ({ messBody }: CopiedMessage) => recordIn(messBody, fileFields) ?? {}

/** In these chats, a learner may appear under either id. */
export function isOwn({ fromId }: CopiedMessage): boolean {
  const { id, studentInfoId } = currentUser()
  return !!fromId && [id, studentInfoId].includes(fromId)
}

/** The ids in the form that `sameMessage` compares. A message may get its second id later, but keeps the first. */
export const idsOf = ({ id, chatId }: CopiedMessage) => ({ id: id || chatId, ID: chatId })

export const hasSameText = (one: CopiedMessage, other: CopiedMessage) =>
  !!one.messBody && textOf(one) === textOf(other)

/**
 * The history of a lesson's or consultation's chat. Its messages go through the messaging service, and the gateway
 * keeps copies under other ids. New messages are matched with their copies by sender and text.
 */
export function useCopiedHistory(
  conversationId: string,
  source: Pick<HistorySource<CopiedMessage>, 'ask' | 'pageSize'>,
): ChatHistory<CopiedMessage> {
  const history = useChatHistory<CopiedMessage>({
    ...source,
    isSame: (one, other) =>
      (!!one.id && one.id === other.id) || (!!one.chatId && one.chatId === other.chatId),
    isCopy: (held, kept) =>
      !held.id && !kept.chatId && held.fromId === kept.fromId && hasSameText(held, kept),
  })
  useBus(`chatMessage-${conversationId}`, (announced) => {
    if (Array.isArray(announced)) return
    // The learner's own message has the service's id in `id`.
    const { id, chatId = id, ...said } = announced.message
    history.take([{ ...said, chatId }])
  })
  return history
}
