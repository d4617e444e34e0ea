import { instantOf } from '../util/schoolTime'
import type { HistorySource } from './history'
import type { ConversationMessage } from './types'

/** True until the gateway's history has returned the message with its own id. */
export const hasOnlyArrived = ({ id, ID }: ConversationMessage): boolean => !!ID && id === ID

/**
 * The messaging service's id if it's known, otherwise the gateway's. It doesn't change when the gateway's copy replaces the
 * newly arrived message.
 */
export const messageIdOf = ({ id, ID }: Pick<ConversationMessage, 'id' | 'ID'>): string | undefined =>
  ID ?? id

/** Phones give many pictures the same title. */
const wordsOf = ({ MsgContent: { title = '', imgUrl = '' } = {} }: ConversationMessage) => title + imgUrl

/** The gateway stores class messages at once. What it has stored later than this (ms) is another message. */
const LATEST_COPY = 60_000

/** Matches messages in class chats. The gateway may store them under another `id` than they arrive with. */
export const sameMessage = {
  isSame: (one, other) => one.id === other.id || (!!one.ID && one.ID === other.ID),
  isCopy: (held, kept) =>
    hasOnlyArrived(held) &&
    !kept.ID &&
    held.senderId === kept.senderId &&
    !!wordsOf(held) &&
    wordsOf(held) === wordsOf(kept) &&
    instantOf(kept.sendTime) <= instantOf(held.sendTime) + LATEST_COPY,
} satisfies Partial<HistorySource<ConversationMessage>>
