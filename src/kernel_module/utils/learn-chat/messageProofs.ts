/** Checks whether a chat message has arrived although its response was lost: it is among the chat's newest messages. */
import { getConversationMessageList } from '../../api/common'
import type { Check, Snapshot } from '../../tools/calls/sendOnce'
import { currentUser } from '../../tools/calls/session'
import { instantOf } from '../util/schoolTime'
import { decodeMessages } from './decode'
import { asText, recordIn } from './fields'
import { hasOnlyArrived } from './sameMessage'
import type { ConversationMessage } from './types'

interface Saying {
  /** a text, or JSON with a picture's `url` */
  messBody: string
  kind?: string
}

/** A picture is identified by its URL, which is unique. */
const wordsOf = ({ messBody, kind }: Saying) =>
  kind === 'IMAGE' ? recordIn(messBody, { url: asText })?.url : messBody

const ownOf = (messages: readonly ConversationMessage[], words = '') =>
  messages.filter(
    ({ senderId, MsgContent: { title, imgUrl } = {} }) =>
      senderId === currentUser().id && [title, imgUrl].some((said) => said?.trim() === words.trim()),
  )

const idsOf = (messages: readonly ConversationMessage[], words?: string): Snapshot =>
  ownOf(messages, words).flatMap(({ id }) => id ?? [])

/** Without the messages older than `since`, if that is a time. */
const notBefore = (messages: readonly ConversationMessage[], since?: string) =>
  messages.filter(({ sendTime }) => !(instantOf(sendTime) < instantOf(since)))

/**
 * For messages to a class group or a person. `shown` returns the messages on the screen if they include the user's
 * newest ones. Then no request delays the new message. `onScreen` returns them in any case.
 */
export function messageProofs(
  type: string | undefined,
  partner: string,
  shown: () => readonly ConversationMessage[] | undefined = () => undefined,
  onScreen: () => readonly ConversationMessage[] = () => [],
): (message: Saying) => Check & { isInChat: (before: Snapshot) => boolean } {
  const conversation = { type: type === 'GROUP' ? ('GROUP' as const) : ('C2C' as const) }
  /** The snapshot before the last message with the same words. The chat may not show that message yet. */
  const last = new Map<string, Snapshot>()

  return (message) => {
    const words = wordsOf(message) ?? ''
    async function find(since?: string) {
      const page = await getConversationMessageList(type, partner, { senders: 'MY' })
      return idsOf(notBefore(decodeMessages(page ?? [], { conversation, members: [] }), since), words)
    }
    async function takeSnapshot() {
      const messages = shown()
      const ids = idsOf(messages ?? [], words)
      const earlier = last.get(words)
      // Messages that have just arrived may have another id at the gateway: load the list instead.
      const isEnough =
        messages &&
        !ownOf(messages, words).some(hasOnlyArrived) &&
        (!earlier || ids.some((id) => !earlier.includes(id)))
      const known = isEnough ? ids : await find()
      last.set(words, known)
      // The chat shows only the newest messages: ignore older ones with the same words.
      return [(isEnough && messages[0]?.sendTime) || '', ...known, ...ids]
    }
    return {
      takeSnapshot,
      isProcessed: async (before) => (await find(before[0])).some((id) => !before.includes(id)),
      isInChat: (before) => idsOf(notBefore(onScreen(), before[0]), words).some((id) => !before.includes(id)),
      content: () => words,
    }
  }
}
