/** How a chat finds out about a message whose answer was lost: it looks among its newest ones. */
import { getConversationMessageList } from '../../api/common'
import type { Asked, Known } from '../../tools/calls/arrival'
import { currentUser } from '../../tools/calls/session'
import { instantOf } from '../util/schoolTime'
import { decodeMessages, recordIn } from './decode'
import { hasOnlyArrived } from './sameMessage'
import type { ConversationMessage } from './types'

interface Saying {
  /** a text, or a JSON text of a picture's `url` */
  messBody: string
  kind?: string
}

/** A picture is known by its address, which no other has. */
const wordsOf = ({ messBody, kind }: Saying) =>
  kind === 'IMAGE' ? recordIn<{ url: string }>(messBody)?.url : messBody

const ownOf = (messages: readonly ConversationMessage[], words = '') =>
  messages.filter(
    ({ senderId, MsgContent: { title, imgUrl } = {} }) =>
      senderId === currentUser().id && [title, imgUrl].some((said) => said?.trim() === words.trim()),
  )

const idsOf = (messages: readonly ConversationMessage[], words?: string): Known =>
  ownOf(messages, words).flatMap(({ id }) => id ?? [])

/** Those that are not older than `since`, as far as that is a time. */
const notBefore = (messages: readonly ConversationMessage[], since?: string) =>
  messages.filter(({ sendTime }) => !(instantOf(sendTime) < instantOf(since)))

/**
 * For the messages that one sends into a class group or to somebody. `shown` are those on show, if one's own newest are
 * among them: then nobody waits for a question before each message.
 */
export function arrivalsIn(
  type: string | undefined,
  partner: string,
  shown: () => readonly ConversationMessage[] | undefined = () => undefined,
): (message: Saying) => Asked {
  const conversation = { type: type === 'GROUP' ? ('GROUP' as const) : ('C2C' as const) }
  /** What was there before the last message of these words. It may be on its way back from the service. */
  const last = new Map<string, Known>()

  return (message) => {
    const words = wordsOf(message) ?? ''
    async function find(since?: string) {
      const page = await getConversationMessageList(type, partner, { senders: 'MY' })
      return idsOf(notBefore(decodeMessages(page ?? [], { conversation, members: [] }), since), words)
    }
    async function before() {
      const messages = shown()
      // The gateway may know what has only arrived by another id.
      const isKept = messages && !ownOf(messages, words).some(hasOnlyArrived)
      const known = isKept ? idsOf(messages, words) : undefined
      const earlier = last.get(words)
      const isLastBack = !earlier || known?.some((id) => !earlier.includes(id))
      const isShown = known && isLastBack
      const there = isShown ? known : await find()
      last.set(words, there)
      // Further up than the chat shows, the same may have been said long ago.
      return [(isShown && messages?.[0]?.sendTime) || '', ...there]
    }
    return {
      before,
      hasArrived: async (before) => (await find(before[0])).some((id) => !before.includes(id)),
      what: () => words,
      isExact: true,
      otherwise: '网络不稳，消息没有发出',
    }
  }
}
