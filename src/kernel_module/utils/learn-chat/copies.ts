import { useBus } from '@/phone/bus'
import type { StoredChatMessage } from '../../api/paths'
import { currentUser } from '../../tools/calls/session'
import { recordIn } from './decode'
import { useChatHistory, type ChatHistory, type HistorySource } from './history'
import { withBreaks } from './received'
import type { FormattedChatMessage } from './types'

/** As the gateway keeps it, under its own `id`, or as it has just come, with the messaging service's `chatId`. */
export type CopiedMessage = Partial<StoredChatMessage> & FormattedChatMessage

/** What somebody typed, as they typed it. */
export const textOf = ({ messBody }: CopiedMessage): string =>
  String(messBody ?? '').replaceAll('<br/>', '\n')

interface SentFile {
  url?: string
  /** of a picture */
  w?: number
  h?: number
  /** of a voice, with its unit */
  duration?: string | number
}

/** A picture or a voice, which travels as a JSON text. One that can't be read shows nothing. */
export function fileIn({ messBody }: CopiedMessage) {
  const { duration = '', ...file } = recordIn<SentFile>(messBody) ?? {}
  return { ...file, duration: String(duration) }
}

/** Here people go by either of their ids. */
export function isOwn({ fromId }: CopiedMessage): boolean {
  const { id, studentInfoId } = currentUser()
  return !!fromId && [id, studentInfoId].includes(fromId)
}

/** Stays the same when the gateway's copy is found. */
export const keyOf = ({ id, chatId }: CopiedMessage = {}) => chatId || id

const isSaidIn = (kept: CopiedMessage, { fromId, messBody }: CopiedMessage) =>
  !!messBody && fromId === kept.fromId && withBreaks(messBody) === withBreaks(kept.messBody ?? '')

/**
 * The history of a chat whose messages go through the messaging service, while the gateway keeps a copy: that of a
 * lesson or of a consultation. What has arrived is found among the copies by who says what.
 */
export function useCopiedHistory(
  conversationId: string,
  source: Pick<HistorySource<CopiedMessage>, 'ask' | 'pageSize'>,
): ChatHistory<CopiedMessage> {
  const history = useChatHistory<CopiedMessage>({
    ...source,
    isSame: (one, other) =>
      (!!one.id && one.id === other.id) || (!!one.chatId && one.chatId === other.chatId),
    isCopy: (held, kept) => !held.id && isSaidIn(kept, held),
  })
  useBus(`chatMessage-${conversationId}`, (announced) => {
    if (Array.isArray(announced)) return
    // One's own message is announced with the service's name for it as `id`.
    const { id, chatId = id, ...said } = announced.message
    history.take([{ ...said, chatId }])
  })
  return history
}
