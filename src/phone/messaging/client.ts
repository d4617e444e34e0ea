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

/** `never` allows handlers for every kind of `data`. */
type Handler = (occurrence: MessagingOccurrence<never>) => void

export interface Credentials {
  userID: string
  userSig: string
}

export const randomName = () => Date.now().toString(36) + Math.random().toString(36).slice(2)

/** How long a request may take (ms). */
export const PATIENCE = 15_000
/** How long a login may take (ms), including reconnects on a bad connection. */
const LOGIN_PATIENCE = 20_000

/**
 * A user's connection to the messaging service. It lasts from the login until `logout`, or until the same user signs in
 * on another phone. If it breaks, the client reconnects, but may not deliver all messages that were missed.
 */
export abstract class MessagingClient {
  address = ''
  appId = 0
  protected profile: ImProfile = { userID: '', nick: '', avatar: '' }
  private readonly handlers = new Map<MessagingEvent, Set<Handler>>()
  /** Rejects a login that is still running. */
  private refuse: (error: MessagingError) => void = () => {}

  on(event: MessagingEvent, handler: Handler): void {
    const known = this.handlers.get(event) ?? new Set()
    this.handlers.set(event, known.add(handler))
  }

  off(event: MessagingEvent, handler: Handler): void {
    this.handlers.get(event)?.delete(handler)
  }

  /** Does nothing, because a log could contain messages. */
  setLogLevel(_level: number): void {}

  /** Emits SDK_READY once afterwards. */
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

  /** The message keeps the ID that it is sent with, for all users. */
  sendMessage = (message: ImMessage) => this.ask('sendMessage', message)

  searchGroupByID = (groupID: string) => this.ask('searchGroupByID', { groupID })

  joinGroup = (group: Asked<'joinGroup'>) => this.ask('joinGroup', group)

  createGroup = (group: Asked<'createGroup'>) => this.ask('createGroup', group)

  getMessageList = (page: Asked<'getMessageList'>) => this.ask('getMessageList', page)

  getLaterMessages = (page: Asked<'getLaterMessages'>) => this.ask('getLaterMessages', page)

  getConversationProfile = (conversationID: string) => this.ask('getConversationProfile', { conversationID })

  getConversationList = () => this.ask('getConversationList')

  getGroupMemberList = (page: Asked<'getGroupMemberList'>) => this.ask('getGroupMemberList', page)

  getUserProfile = (users: Asked<'getUserProfile'>) => this.ask('getUserProfile', users)

  setMessageRead = (conversation: Asked<'setMessageRead'>) => this.ask('setMessageRead', conversation)

  /** Resolves once the service has accepted the user. */
  protected abstract enter(user: Credentials): Promise<void>
  /** Closes the connection, even if it is still connecting. */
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

  private newMessage(type: string, { to, conversationType, payload, priority }: NewMessage): ImMessage {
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
      priority,
    }
  }
}

type Asked<Name extends keyof Calls> = Parameters<Calls[Name]>[0]
