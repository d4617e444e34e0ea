/**
 * The messaging service: connections, and who gets which message. `src/phone/messaging/line.ts` is the other end. The
 * messages themselves are in `school/chats`.
 */
import { createHmac } from 'node:crypto'
import type { WebSocket } from '@fastify/websocket'
import { MessagingError, REFUSED } from '../../src/phone/messaging/errors'
import type { ImConversation, ImMessage, ImProfile } from '../../src/phone/messaging/types'
import { incoming, outgoing } from '../lib/realism'
import { kept } from '../lib/state'
import {
  add,
  addRecord,
  type Chat,
  type ChatMessage,
  chatOfTwo,
  chatsWith,
  type ContentType,
  groupNamed,
  isIn,
  membersOf,
  newGroup,
  serviceIdOf,
  unreadBy,
} from '../school/chats'
import type { School } from '../school/school'
import { now } from '../school/time'

/** The same after every restart of the demo backend, so users stay signed in to the chats. */
export const signatureOf = (userId: string) =>
  createHmac('sha256', 'messaging room').update(userId).digest('base64url')

/**
 * Messages in one answer of `getLaterMessages`. For `getMessageList`, the phone sends its own
 * `count`.
 */
const PAGE = 15

/** Messages with this text are refused. */
const FORBIDDEN = '代考'

/**
 * One signed-in connection. The object's identity matters: `connect` and `deliver` compare seats
 * with `===`, so don't copy it.
 */
interface Seat {
  userID: string
  device: string
  send: (frame: object) => void
  close: () => void
  /** The phone's client knows its conversations. */
  hasList?: boolean
}

/** The client learns them this long (ms) after a login. */
const LIST_AFTER = 300

interface Delivered {
  chat: Chat
  message: ChatMessage
  at: number
}

type Fields = Record<string, string> & { count: number; offset: number; userIDList: string[] }

export const isForbidden = (text = '') => text.includes(FORBIDDEN)

/**
 * Frames from a phone carry an `id`, which the answer repeats; events sent by the room have none.
 * A login turns the connection into a seat, and later frames go through `answer` to one of the
 * `calls`. New messages and revocations both go through `deliver`, which numbers and logs them
 * before `hand` filters them for each seat. The log lets `seatOf` send a reconnecting phone what
 * it missed.
 */
export class Room {
  /**
   * By user ID. A user has one seat at most, so a login replaces the earlier one.
   */
  private readonly seats = new Map<string, Seat>()
  /** The device on which each user signed in last. */
  private readonly devices = new Map<string, string>()
  /**
   * Refers to the message objects themselves, so a later revocation also shows in older entries.
   */
  private readonly delivered: Delivered[] = []
  /**
   * The messages that each device has had since its login, and their chats. The hosted service's library knows no others:
   * after a connection loss, it gets no missed messages of other groups, and it can't tell which other message was revoked.
   */
  private readonly known = new Map<string, Set<Chat | ChatMessage>>()
  /**
   * Numbers the messages, so that a phone that reconnects gets exactly those it has missed. Starts with the time, so
   * that numbers keep growing after a reset.
   */
  private at = Date.now()

  constructor(private readonly school: School) {}

  /** Handles a phone's connection until it closes. */
  connect(socket: WebSocket, origin: string): void {
    let seat: Seat | undefined
    // `outgoing` may shorten ids on the way to the phone, and `incoming` below restores them.
    // Every frame has to pass through this pair.
    const send = (frame: object) =>
      socket.send(outgoing(JSON.stringify(frame), { origin, isMessaging: true }))
    const close = () => socket.close()

    socket.on('close', () => {
      // When a new login has replaced this seat, the old socket closes later. Without the
      // comparison, that would remove the new seat.
      if (seat && this.seats.get(seat.userID) === seat) this.seats.delete(seat.userID)
    })
    socket.on('message', (text) => {
      const { id, name, data } = incoming(JSON.parse(String(text))) as {
        id: number
        name: string
        data: Fields
      }
      try {
        // Until a login succeeds there is no seat, so `seat!` below holds for the other calls.
        if (name !== 'login' && !seat) throw new MessagingError(REFUSED.signature, '请先登录')
        if (name !== 'login') return send({ id, data: this.answer(seat!, name, data) })
        seat = this.seatOf({ userID: data.userID, device: data.device, send, close }, id, data)
      } catch (error) {
        // Only refusals meant for the phone become an error answer. Other errors are thrown on.
        if (!(error instanceof MessagingError)) throw error
        send({ id, error: { code: error.code, message: error.message } })
      }
    })
  }

  /** Sends a message from `from` to everybody in the chat, also to `from`. */
  write(chat: Chat, from: string, contentType: ContentType, content: string): ChatMessage {
    const message = addRecord(chat, from, { contentType, content })
    this.deliver([{ chat, message }])
    return message
  }

  /**
   * Revokes a message, and tells the phones, which show a notice instead. The sender names it by the messaging service's id,
   * or by the gateway's if their phone has it only from the history.
   */
  takeBack(from: string, messageId: string): boolean {
    // Only the sender's own messages match, so nobody can revoke another person's message.
    for (const chat of chatsWith(this.school, from)) {
      const message = chat.messages.find(
        (one) => one.from === from && [serviceIdOf(one), one.id].includes(messageId),
      )
      if (!message) continue
      message.isRevoked = true
      // Delivering it again gives the revocation a new number, so phones that are offline now get
      // it when they reconnect.
      this.deliver([{ chat, message }])
      return true
    }
    return false
  }

  deliver(messages: Omit<Delivered, 'at'>[], except?: Seat): void {
    // Numbers only grow, and each entry gets its own, even if the message was delivered before.
    const sent = messages.map((one) => ({ ...one, at: ++this.at }))
    this.delivered.push(...sent)
    for (const seat of this.seats.values()) if (seat !== except) this.hand(seat, sent)
  }

  /** Closes all connections, like a network failure. */
  drop(): void {
    // The seats are removed later, by each socket's `close` event.
    for (const { close } of this.seats.values()) close()
  }

  people = () => [...this.seats.keys()]

  /**
   * Signs a user in. `since` is the last number the phone has seen; without it, this is a fresh
   * login rather than a reconnection. Both checks come before any change, so a refused login
   * leaves the current seat alone.
   */
  private seatOf(seat: Seat, id: number, { userSig, since }: Fields): Seat {
    const { userID, device, send } = seat
    if (userSig !== signatureOf(userID)) throw new MessagingError(REFUSED.signature, '聊天凭证无效')
    const last = this.devices.get(userID)
    // A reconnecting phone may not push out the device that signed in last, but a fresh login may.
    if (since && last && last !== device) throw new MessagingError(REFUSED.device, '已在其他设备登录')
    const before = this.seats.get(userID)
    // The same device coming back only has its old connection closed, without being told that it
    // was kicked out.
    if (before && before.device !== device) before.send({ event: 'KICKED_OUT' })
    before?.close()
    this.devices.set(userID, device)
    this.seats.set(userID, seat)
    // A reconnection continues with the device's set, whereas a fresh login starts with an empty
    // one.
    const known = (since && this.known.get(device)) || new Set()
    this.known.set(device, known)
    // Goes out before the missed messages, so the phone has its login answer first.
    send({ id, data: { profile: this.profile(userID), at: this.at } })
    // With `since` 105, entries from 106 on count as missed. Those of groups need a chat that the
    // device already knew; chats of two are exempt.
    const missed = this.delivered.filter(
      ({ at, chat }) => since && at > Number(since) && (chat.type === 'C2C' || known.has(chat)),
    )
    // Even with a delay of 0 this runs after `hand` below, so the list follows the missed
    // messages.
    setTimeout(() => this.tellList(Object.assign(seat, { hasList: true })), since ? 0 : LIST_AFTER)
    this.hand(seat, missed)
    return seat
  }

  /**
   * Sends one seat its share of the messages. Users don't get their own direct messages here, as
   * `take` has already answered with them; records added by `write` do come back to their sender.
   */
  private hand(seat: Seat, messages: Delivered[]): void {
    const { userID } = seat
    const own = messages.filter(
      ({ chat, message }) => isIn(chat, userID) && !(message.direct && message.from === userID),
    )
    if (!own.length) return
    const known = this.known.get(seat.device)!
    // `seen(false)` gives messages revoked before the device ever had them, and `seen(true)` all
    // others.
    const seen = (isKnown: boolean) =>
      own
        .filter(({ message }) => (!message.isRevoked || known.has(message)) === isKnown)
        .map(({ chat, message }) => this.asSeen(chat, message, userID))
    // For these the phone learns only the conversation and the time, not which message it was.
    const revoked = seen(false).map(({ conversationID, time }) => ({ conversationID, time }))
    if (revoked.length) seat.send({ event: 'MESSAGE_REVOKED', data: revoked })
    // Sent even with an empty list, because `at` tells the phone how far it has got.
    seat.send({ event: 'MESSAGE_RECEIVED', data: seen(true), at: own.at(-1)!.at })
    // Has to follow both `seen` calls. Otherwise, each revoked message would count as known.
    for (const { chat, message } of own) known.add(chat).add(message)
    this.tellList(seat)
  }

  private tellList(seat: Seat): void {
    if (!seat.hasList) return
    seat.send({ event: 'CONVERSATION_LIST_UPDATED', data: this.conversations(seat) })
  }

  private answer(seat: Seat, name: string, data: Fields): unknown {
    const call = this.calls[name]
    if (!call) throw new MessagingError(0, `没有这个接口: ${name}`)
    // JSON drops undefined, so null keeps `data` in the answer.
    return call(data, seat) ?? null
  }

  private readonly calls: Record<string, (data: Fields, seat: Seat) => unknown> = {
    ping: () => null,
    sendMessage: (data, seat) => this.take(data as unknown as ImMessage, seat),
    searchGroupByID: ({ groupID }) => ({ group: groupRecord(this.group(groupID)) }),
    joinGroup: ({ groupID }, { userID }) => {
      const chat = this.group(groupID)
      // Read before the user is added, because the answer and the unread mark depend on it.
      const status = isIn(chat, userID) ? 'AlreadyInGroup' : 'joined'
      chat.people.add(userID)
      // Messages from before somebody joined don't count as unread.
      if (status === 'joined') chat.seen.set(userID, chat.messages.length)
      return { status, group: groupRecord(chat) }
    },
    createGroup: ({ groupID, name }, { userID }) => {
      if (groupNamed(this.school, groupID)) throw new MessagingError(REFUSED.group, '群组已存在')
      const chat = newGroup(this.school, groupID, name)
      chat.people.add(userID)
      return { group: groupRecord(chat) }
    },
    getMessageList: ({ conversationID, count, nextReqMessageID }, { userID }) => {
      const chat = this.chat(conversationID, userID)
      // Pages run backwards from the newest message. With 40 messages and a count of 15, the pages
      // are 25 to 39, 10 to 24 and 0 to 9, by index. Each answer names its first message, where
      // the next page ends, and an empty text marks the last page.
      const end = nextReqMessageID
        ? chat.messages.findIndex(({ id }) => id === nextReqMessageID)
        : chat.messages.length
      const page = chat.messages.slice(Math.max(0, end - count), end)
      return {
        messageList: page.map((message) => this.asSeen(chat, message, userID)),
        nextReqMessageID: end > count ? page[0].id : '',
      }
    },
    getLaterMessages: ({ groupID, sequence }, { userID }) => {
      const chat = this.group(groupID)
      // Runs forwards, by position. With 40 messages, sequence 30 gives the last 10 and
      // `lastSequence` 40; asking again gives an empty page and 40 again.
      const page = chat.messages.slice(Number(sequence), Number(sequence) + PAGE)
      return {
        messageList: page.map((message) => this.asSeen(chat, message, userID)),
        lastSequence: Number(sequence) + page.length,
      }
    },
    getConversationList: (_data, seat) => ({ conversationList: this.conversations(seat) }),
    getConversationProfile: ({ conversationID }, seat) => ({
      conversation: this.conversation(this.chat(conversationID, seat.userID), seat),
    }),
    getGroupMemberList: ({ groupID, count, offset }) => ({
      memberList: membersOf(this.group(groupID))
        .slice(offset, offset + count)
        .map(({ userId }) => this.profile(userId)),
    }),
    getUserProfile: ({ userIDList }) => userIDList.map((userId) => this.profile(userId)),
    setMessageRead: ({ conversationID }, seat) => {
      const chat = this.chat(conversationID, seat.userID)
      // The mark is a count of messages, not an id, so it covers all that the chat has now.
      chat.seen.set(seat.userID, chat.messages.length)
      this.tellList(seat)
      return { conversationID }
    },
  }

  /** A phone that lost the response sends the message again after reconnecting, with the same id. */
  private take({ ID, type, payload = {}, conversationID }: ImMessage, seat: Seat) {
    const chat = this.chat(conversationID, seat.userID)
    // For a repeated message the stored one is returned. It is neither checked, added nor
    // delivered a second time.
    const known = chat.messages.find(({ id }) => id === ID)
    if (!known && isForbidden(payload.text)) throw new MessagingError(REFUSED.content, '消息包含敏感内容')
    const message =
      known ?? add(chat, { id: ID, from: seat.userID, sendTime: now(), direct: { type, payload } })
    // `deliver` skips this seat, so the device's set is filled here. A later revocation then finds
    // the message known.
    this.known.get(seat.device)!.add(chat).add(message)
    if (!known) {
      this.deliver([{ chat, message }], seat)
      this.tellList(seat)
    }
    return { message: this.asSeen(chat, message, seat.userID) }
  }

  private group(groupId: string): Chat {
    const chat = groupNamed(this.school, groupId)
    if (!chat) throw new MessagingError(REFUSED.group, '群组不存在')
    return chat
  }

  private chat(conversationID: string, userID: string): Chat {
    // `GROUP42` is the group 42, and `C2C7` is the chat between this user and user 7.
    const [, type, id] = /^(C2C|GROUP)(.*)$/.exec(conversationID) ?? []
    return type === 'GROUP' ? this.group(id) : chatOfTwo(this.school, userID, id)
  }

  private profile(userID: string): ImProfile {
    const account = this.school.accounts.find(({ id }) => id === userID)
    return { userID, nick: account?.nickName || '游客', avatar: account?.photo ?? '' }
  }

  private conversations = (seat: Seat): ImConversation[] =>
    seat.hasList ? chatsWith(this.school, seat.userID).map((chat) => this.conversation(chat, seat)) : []

  private conversation(chat: Chat, { userID, hasList }: Seat): ImConversation {
    const message = chat.messages.at(-1)
    // A chat without messages has no `lastMessage`.
    const last = message && this.asSeen(chat, message, userID)
    // A chat of two has a different conversation ID for each side: each sees the other's user ID
    // in it.
    const other = otherOf(chat, userID)
    return {
      conversationID: chat.type + (chat.id || other),
      type: chat.type,
      unreadCount: hasList ? unreadBy(chat, userID) : 0,
      ...(chat.type === 'GROUP' ? { groupProfile: groupRecord(chat) } : { userProfile: this.profile(other) }),
      lastMessage: last && {
        lastTime: last.time,
        lastSequence: chat.messages.length,
        type: last.type,
        payload: last.payload,
        isRevoked: last.isRevoked,
      },
    }
  }

  /** A message as `userID` gets it. */
  private asSeen(chat: Chat, message: ChatMessage, userID: string): ImMessage {
    // The name and photo are looked up now, so old messages show the sender's current ones.
    const { nick, avatar } = this.profile(message.from)
    const other = otherOf(chat, userID)
    return {
      ID: serviceIdOf(message),
      ...(message.direct ?? { type: 'TIMTextElem', payload: { text: this.textOf(chat, message) } }),
      from: message.from,
      to: chat.id || otherOf(chat, message.from),
      nick,
      avatar,
      isRevoked: !!message.isRevoked,
      conversationID: chat.type + (chat.id || other),
      conversationType: chat.type,
      time: Math.floor(Date.parse(message.sendTime.replace(' ', 'T')) / 1000),
    }
  }

  /** A gateway message carries the gateway's record as JSON text. */
  private textOf(chat: Chat, { record, from: senderId, sendTime }: ChatMessage): string {
    // Messages have either `direct` or `record`, and `asSeen` comes here only without `direct`.
    const { contentType, body } = record!
    // In a chat of two, the body's fields lie at the top level. A group's text wraps them in
    // `msgBody`, next to the sender's details.
    if (chat.type === 'C2C') return JSON.stringify({ ...body, sendTime })
    const senderName = membersOf(chat).find(({ userId }) => userId === senderId)?.userName ?? ''
    return JSON.stringify({ groupId: chat.id, senderId, senderName, sendTime, contentType, msgBody: body })
  }
}

const groupRecord = ({ id: groupID, name }: Chat) => ({ groupID, name, type: 'public' })

/**
 * Falls back to the user's own ID if nobody else is in the chat.
 */
const otherOf = ({ people }: Chat, userID: string) => [...people].find((one) => one !== userID) ?? userID

/**
 * Use this instead of `new Room`: connections and numbers live in the instance, so a second one
 * would reach nobody.
 */
export const roomOf = kept((school: School) => new Room(school))
