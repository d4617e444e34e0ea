import { silence, type MessagingError } from './errors'
import {
  TYPES,
  type Calls,
  type ImMessage,
  type ImProfile,
  type MessagingEvent,
  type NewMessage,
} from './types'

export interface MessagingOccurrence<Data = unknown> {
  name: MessagingEvent
  data: Data
}

/** What a handler takes as `data` is up to the event. */
type Handler = (occurrence: MessagingOccurrence<never>) => void

export interface Credentials {
  userID: string
  userSig: string
}

export const randomName = () => Date.now().toString(36) + Math.random().toString(36).slice(2)

/** How long an answer may take (ms). */
export const PATIENCE = 15_000
/** The same for a login, with all that a bad line needs. */
const LOGIN_PATIENCE = 20_000

/**
 * A user's phone at the messaging service. After a login it stays there until `logout`, or until the same user signs
 * in on another phone; a connection that breaks comes back without a word, with what was missed.
 */
export abstract class MessagingClient {
  address = ''
  appId = 0
  protected profile: ImProfile = { userID: '', nick: '', avatar: '' }
  private readonly handlers = new Map<MessagingEvent, Set<Handler>>()
  /** Ends a login that is still under way. */
  private refuse: (error: MessagingError) => void = () => {}

  on(event: MessagingEvent, handler: Handler): void {
    const known = this.handlers.get(event) ?? new Set()
    this.handlers.set(event, known.add(handler))
  }

  off(event: MessagingEvent, handler: Handler): void {
    this.handlers.get(event)?.delete(handler)
  }

  /** 0 tells everything, 4 nothing. No client writes a log, whatever is asked for: messages could stand in it. */
  setLogLevel(_level: number): void {}

  /** SDK_READY follows it, once. */
  async login(user: Credentials): Promise<{ data: { userID: string } }> {
    this.leave(silence('登录已取消'))
    const refused = new Promise<never>((_resolve, reject) => (this.refuse = reject))
    const timer = setTimeout(() => this.leave(silence()), LOGIN_PATIENCE)
    try {
      await Promise.race([refused, this.enter(user)])
      return { data: { userID: user.userID } }
    } finally {
      clearTimeout(timer)
    }
  }

  async logout(): Promise<void> {
    this.leave(silence('登录已取消'))
  }

  createTextMessage(message: NewMessage): ImMessage {
    return this.newMessage(TYPES.MSG_TEXT, message)
  }

  createCustomMessage(message: NewMessage): ImMessage {
    return this.newMessage(TYPES.MSG_CUSTOM, message)
  }

  /** The ID that a message goes out with is its name from then on, for everybody. */
  sendMessage = (message: ImMessage) => this.ask('sendMessage', message)

  searchGroupByID = (groupID: string) => this.ask('searchGroupByID', { groupID })

  joinGroup = (group: Asked<'joinGroup'>) => this.ask('joinGroup', group)

  createGroup = (group: Asked<'createGroup'>) => this.ask('createGroup', group)

  getMessageList = (page: Asked<'getMessageList'>) => this.ask('getMessageList', page)

  getConversationProfile = (conversationID: string) => this.ask('getConversationProfile', { conversationID })

  getConversationList = () => this.ask('getConversationList')

  getGroupMemberList = (page: Asked<'getGroupMemberList'>) => this.ask('getGroupMemberList', page)

  getUserProfile = (users: Asked<'getUserProfile'>) => this.ask('getUserProfile', users)

  setMessageRead = (conversation: Asked<'setMessageRead'>) => this.ask('setMessageRead', conversation)

  /** Settles once the service has taken the user. */
  protected abstract enter(user: Credentials): Promise<void>
  /** Gives up the connection, also one that is still on its way. */
  protected abstract close(): void
  protected abstract call<Name extends keyof Calls>(
    name: Name,
    ...data: Parameters<Calls[Name]>
  ): Promise<ReturnType<Calls[Name]>>

  protected leave(reason: MessagingError): void {
    this.close()
    this.refuse(reason)
  }

  protected emit(name: MessagingEvent, data?: unknown): void {
    for (const handler of Array.from(this.handlers.get(name) ?? [])) handler({ name, data } as never)
  }

  private async ask<Name extends keyof Calls>(name: Name, ...data: Parameters<Calls[Name]>) {
    return { data: await this.call(name, ...data) }
  }

  private newMessage(type: string, { to, conversationType, payload }: NewMessage): ImMessage {
    const { userID: from, nick, avatar } = this.profile
    return {
      ID: `${from}-${randomName()}`,
      type,
      payload,
      from,
      to,
      nick,
      avatar,
      isRevoked: false,
      conversationID: conversationType + to,
      conversationType,
      time: Math.floor(Date.now() / 1000),
    }
  }
}

type Asked<Name extends keyof Calls> = Parameters<Calls[Name]>[0]
