/** Converts the library's records into the app's own, which have fewer fields and other names. */
import type Library from '@tencentcloud/chat'
import type { Conversation, Group, Message } from '@tencentcloud/chat'
import {
  TYPES,
  type ConversationType,
  type ImConversation,
  type ImGroup,
  type ImMessage,
  type ImPayload,
  type ImProfile,
} from './types'

/** The library assigns its own message IDs, so ours is sent along with the message. */
export const nameTag = (ID: string) => JSON.stringify({ ID })

/** Anybody can write such a tag, so it only counts if our ID starts with the sender's. */
function nameOf({ ID, from, cloudCustomData }: Message): string {
  const [, ours] = /^\{"ID":"([^"]+)"\}$/.exec(cloudCustomData) ?? []
  return ours?.startsWith(`${from}-`) ? ours : ID
}

/** A recalled message may have no payload. */
const payloadOf = (payload: ImPayload | null): ImPayload => {
  const { text, data, extension } = payload ?? {}
  return { text, data, extension }
}
const profileOf = ({ userID, nick, avatar }: ImProfile): ImProfile => ({ userID, nick, avatar })

export function translator({ TYPES: words }: typeof Library) {
  const named = { ...words, MSG_GEO: words.MSG_LOCATION }
  const names = Object.keys(TYPES) as (keyof typeof TYPES)[]
  const toTheirs = new Map<string, Library.TYPES>(names.map((name) => [TYPES[name], named[name]]))
  const toOurs = new Map<unknown, string>(names.map((name) => [named[name], TYPES[name]]))

  const theirs = (word: string) => toTheirs.get(word)!
  const ours = (word: unknown) => toOurs.get(word) ?? String(word)

  const messageOf = (message: Message): ImMessage => ({
    ID: nameOf(message),
    type: ours(message.type),
    payload: payloadOf(message.payload),
    from: message.from,
    to: message.to,
    nick: message.nick,
    avatar: message.avatar,
    isRevoked: message.isRevoked,
    conversationID: message.conversationID,
    // A recalled message may contain little more than its conversation.
    conversationType: message.conversationID.startsWith(TYPES.CONV_GROUP) ? TYPES.CONV_GROUP : TYPES.CONV_C2C,
    time: message.time,
  })

  const groupOf = ({ groupID, name, type }: Group): ImGroup => ({ groupID, name, type: ours(type) })

  function conversationOf(conversation: Conversation): ImConversation {
    const { conversationID, unreadCount, userProfile, groupProfile, lastMessage } = conversation
    const type = ours(conversation.type) as ConversationType
    return {
      conversationID,
      type,
      unreadCount,
      ...(type === TYPES.CONV_GROUP
        ? { groupProfile: groupOf(groupProfile) }
        : { userProfile: profileOf(userProfile) }),
      lastMessage: lastMessage && {
        lastTime: lastMessage.lastTime,
        lastSequence: lastMessage.lastSequence,
        type: ours(lastMessage.type),
        payload: payloadOf(lastMessage.payload),
        isRevoked: lastMessage.isRevoked,
      },
    }
  }

  /** The service's own notices also form a conversation, but without another user. Leave it out. */
  const conversationsOf = (all: Conversation[]) =>
    all.filter(({ type }) => type !== words.CONV_SYSTEM).map(conversationOf)

  return { theirs, ours, messageOf, groupOf, conversationOf, conversationsOf, profileOf }
}

export type Translator = ReturnType<typeof translator>
