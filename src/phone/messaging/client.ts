import { Line, type Happening } from './line'
import {
  EVENT,
  MessagingError,
  REFUSED,
  TYPES,
  type ConversationType,
  type ImConversation,
  type ImGroup,
  type ImMessage,
  type ImPayload,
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

interface Greeted {
  profile: ImProfile
  at: number
}

const randomName = () => Date.now().toString(36) + Math.random().toString(36).slice(2)

/** How long a login may take (ms), with all that a bad line needs. */
const LOGIN_PATIENCE = 20_000

/**
 * A user's phone at the messaging service. After a login it stays there until `logout`, or until the same user signs
 * in on another phone; a connection that breaks comes back without a word, with what was missed.
 */
export class MessagingClient {
  address = ''
  appId = 0
  /** Tells this phone from others of the same user. */
  private readonly device = randomName()
  private readonly handlers = new Map<MessagingEvent, Set<Handler>>()
  private line?: Line
  private profile: ImProfile = { userID: '', nick: '', avatar: '' }
  /** Up to where the messages of this login have arrived; nothing before it was accepted. */
  private at?: number
  /** Ends a login that is still under way. */
  private refuse: (error: MessagingError) => void = () => {}

  on(event: MessagingEvent, handler: Handler): void {
    const known = this.handlers.get(event) ?? new Set()
    this.handlers.set(event, known.add(handler))
  }

  off(event: MessagingEvent, handler: Handler): void {
    this.handlers.get(event)?.delete(handler)
  }

  /** 0 tells everything, 4 nothing. The client itself writes no log. */
  setLogLevel(_level: number): void {}

  /** SDK_READY follows it, once. */
  login({ userID, userSig }: { userID: string; userSig: string }): Promise<{ data: { userID: string } }> {
    this.leave('登录已取消')
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => this.leave('网络不给力，请稍后再试'), LOGIN_PATIENCE)
      this.refuse = (error) => {
        clearTimeout(timer)
        reject(error)
      }
      const line = new Line({
        address: this.address,
        greeting: () => ({ appId: this.appId, userID, userSig, device: this.device, since: this.at }),
        greeted: (answer) => {
          const { profile, at } = answer as Greeted
          this.profile = profile
          if (this.at !== undefined) return
          this.at = at
          clearTimeout(timer)
          resolve({ data: { userID } })
          // Whoever awaits the login hears it, too.
          setTimeout(() => this.line === line && this.emit('SDK_READY'))
        },
        refused: (error) => (this.at === undefined ? this.leave(error) : this.kickedOut()),
        happened: (happening) => this.happened(happening),
      })
      this.line = line
    })
  }

  async logout(): Promise<void> {
    this.leave('登录已取消')
  }

  createTextMessage(message: NewMessage): ImMessage {
    return this.newMessage(TYPES.MSG_TEXT, message)
  }

  createCustomMessage(message: NewMessage): ImMessage {
    return this.newMessage(TYPES.MSG_CUSTOM, message)
  }

  /** A message that goes out again after a broken connection arrives once: its ID is made here. */
  sendMessage = (message: ImMessage) => this.ask<{ message: ImMessage }>('sendMessage', message)

  searchGroupByID = (groupID: string) => this.ask<{ group: ImGroup }>('searchGroupByID', { groupID })

  joinGroup = (group: { groupID: string; type: string }) =>
    this.ask<{ status: string; group: ImGroup }>('joinGroup', group)

  createGroup = (group: { groupID: string; type: string; name: string; joinOption: string }) =>
    this.ask<{ group: ImGroup }>('createGroup', group)

  getMessageList = (page: { conversationID: string; count: number; nextReqMessageID: string }) =>
    this.ask<{ messageList: ImMessage[]; nextReqMessageID: string }>('getMessageList', page)

  getConversationProfile = (conversationID: string) =>
    this.ask<{ conversation: ImConversation }>('getConversationProfile', { conversationID })

  getConversationList = () => this.ask<{ conversationList: ImConversation[] }>('getConversationList')

  getGroupMemberList = (page: { groupID: string; count: number; offset: number }) =>
    this.ask<{ memberList: ImProfile[] }>('getGroupMemberList', page)

  getUserProfile = (users: { userIDList: string[] }) => this.ask<ImProfile[]>('getUserProfile', users)

  setMessageRead = (conversation: { conversationID: string }) =>
    this.ask<{ conversationID: string }>('setMessageRead', conversation)

  private async ask<Data>(name: string, data?: unknown): Promise<{ data: Data }> {
    if (!this.line) throw new MessagingError(REFUSED.silence, '聊天尚未登录')
    return { data: await this.line.call<Data>(name, data) }
  }

  private newMessage(
    type: string,
    { to, conversationType, payload }: { to: string; conversationType: ConversationType; payload: ImPayload },
  ): ImMessage {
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

  private happened({ event, data, at }: Happening): void {
    // What was missed and what comes just now can overlap.
    if (at !== undefined && this.at !== undefined && at <= this.at) return
    this.at = at ?? this.at
    if (event === EVENT.KICKED_OUT) this.kickedOut()
    else this.emit(event as MessagingEvent, data)
  }

  private kickedOut(): void {
    this.leave('已在其他设备登录')
    this.emit('KICKED_OUT')
  }

  private leave(reason: string | MessagingError): void {
    const { line } = this
    this.line = undefined
    this.at = undefined
    line?.close()
    this.refuse(typeof reason === 'string' ? new MessagingError(REFUSED.silence, reason) : reason)
  }

  private emit(name: MessagingEvent, data?: unknown): void {
    for (const handler of Array.from(this.handlers.get(name) ?? [])) handler({ name, data } as never)
  }
}
