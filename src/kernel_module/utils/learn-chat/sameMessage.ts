import type { HistorySource } from './history'
import type { ConversationMessage } from './types'

/** Only the messaging service's `ID` is known: the gateway's history has not brought the message yet. */
export const hasOnlyArrived = ({ id, ID }: ConversationMessage): boolean => !!ID && id === ID

const wordsOf = ({ MsgContent: { title, imgUrl } = {} }: ConversationMessage) => title || imgUrl

/** Tells the messages of a class chat apart. The gateway may keep them under another `id` than they arrive with. */
export const sameMessage = {
  isSame: (one, other) => one.id === other.id || (!!one.ID && one.ID === other.ID),
  isCopy: (held, kept) =>
    hasOnlyArrived(held) &&
    held.senderId === kept.senderId &&
    !!wordsOf(held) &&
    wordsOf(held) === wordsOf(kept),
} satisfies Partial<HistorySource<ConversationMessage>>
