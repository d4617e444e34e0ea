import type Library from '@tencentcloud/chat'
import type { ChatSDK, Conversation, GroupMember, Message, Profile } from '@tencentcloud/chat'
import { untilLoaded } from '../appFiles'
import { pause } from '../timing'
import { MessagingClient, PATIENCE, type Credentials } from './client'
import { MessagingError, REFUSED, silence } from './errors'
import { nameTag, translator, type Translator } from './hostedRecords'
import { TYPES, type Calls } from './types'

type Questions = {
  [Name in keyof Calls]: (...data: Parameters<Calls[Name]>) => Promise<ReturnType<Calls[Name]>>
}

/** One session, from a login attempt until its user leaves. */
interface Stay {
  chat?: ChatSDK
  questions?: Questions
  /** Resolves with `undefined` when the service has ended the session, after the library has dealt with it. */
  ended?: Promise<undefined>
}

const NO_LOG = 4
/** The library has two codes for some reasons. The app uses those in `REFUSED`. */
const sameCode: Record<number, number | undefined> = { 10010: REFUSED.group, 10038: REFUSED.full }
const ALREADY_IN_GROUP = 10013
/** Lower codes come from the library, when there was no response. From here on, the service has refused. */
const FIRST_REFUSAL = 10_000

function failureOf(reason: unknown): unknown {
  const { code, message = '' } = reason as Partial<MessagingError>
  if (reason instanceof MessagingError || typeof code !== 'number') return reason
  if (code < FIRST_REFUSAL) return silence()
  return new MessagingError(sameCode[code] ?? code, message)
}

async function tooLate(): Promise<never> {
  await pause(PATIENCE)
  throw silence()
}

function questionsTo(chat: ChatSDK, translate: Translator): Questions {
  const { theirs, ours, messageOf, groupOf, conversationOf, conversationsOf, profileOf } = translate
  /** Messages that the library may still send although the app has given up waiting. */
  const underWay = new Set<Promise<unknown>>()
  return {
    async sendMessage({ ID, type, to, conversationType, payload, priority }) {
      const options = {
        to,
        conversationType: theirs(conversationType),
        payload,
        cloudCustomData: nameTag(ID),
        priority: priority ? theirs(priority) : undefined,
      }
      // If nobody is signed in, these return a promise that rejects instead of a message.
      const message = await (type === TYPES.MSG_CUSTOM
        ? chat.createCustomMessage(options)
        : chat.createTextMessage(options))
      const answer = chat.sendMessage(message)
      underWay.add(answer)
      const { data } = await answer.finally(() => underWay.delete(answer))
      return { message: messageOf(data.message) }
    },
    async searchGroupByID({ groupID }) {
      const { data } = await chat.searchGroupByID(groupID)
      return { group: groupOf(data.group) }
    },
    async joinGroup({ groupID, type }) {
      try {
        const { data } = await chat.joinGroup({ groupID, type: theirs(type) })
        return { status: ours(data.status), group: data.group && groupOf(data.group) }
      } catch (reason) {
        // If the response to an earlier attempt was lost, the library doesn't know that the user is in the group.
        if ((reason as Partial<MessagingError>).code !== ALREADY_IN_GROUP) throw reason
        return { status: TYPES.JOIN_STATUS_SUCCESS }
      }
    },
    async createGroup({ groupID, name, type, joinOption }) {
      const options = { groupID, name, type: theirs(type), joinOption: theirs(joinOption) }
      const { data } = await chat.createGroup(options)
      return { group: groupOf(data.group) }
    },
    async getMessageList({ conversationID, nextReqMessageID }) {
      // Wait for messages that are still being sent. Otherwise they would seem to be missing.
      await Promise.allSettled(underWay)
      // The library's plain list may come from its cache, which lacks messages whose response was lost.
      const place = conversationID.startsWith(TYPES.CONV_GROUP) ? 'sequence' : 'time'
      const page = nextReqMessageID ? { [place]: Number(nextReqMessageID) } : {}
      const { data } = await chat.getMessageListHopping({ conversationID, direction: 0, ...page })
      // The list may contain messages that this phone failed to send.
      const sent = (data.messageList as Message[]).filter(
        ({ status }) => !['unSend', 'fail'].includes(status),
      )
      const oldest = sent.length ? String(Math.min(...sent.map((message) => message[place]))) : ''
      return {
        messageList: sent.map(messageOf),
        nextReqMessageID: oldest === nextReqMessageID ? '' : oldest,
      }
    },
    async getLaterMessages({ groupID, sequence }) {
      await Promise.allSettled(underWay)
      const conversationID = TYPES.CONV_GROUP + groupID
      const page = { conversationID, direction: 1, sequence: sequence + 1 }
      const { data } = await chat.getMessageListHopping(page)
      const messageList = (data.messageList as Message[]).map(messageOf)
      return { messageList, lastSequence: Number(data.nextMessageSeq) - 1 }
    },
    async getConversationProfile({ conversationID }) {
      const { data } = await chat.getConversationProfile(conversationID)
      return { conversation: conversationOf(data.conversation) }
    },
    async getConversationList() {
      const { data } = await chat.getConversationList()
      return { conversationList: conversationsOf(data.conversationList) }
    },
    async getGroupMemberList(page) {
      const { data } = await chat.getGroupMemberList(page)
      return { memberList: (data.memberList as GroupMember[]).map(profileOf) }
    },
    async getUserProfile(users) {
      const { data } = await chat.getUserProfile(users)
      return (data as Profile[]).map(profileOf)
    },
    setMessageRead: (conversation) => chat.setMessageRead(conversation),
  }
}

async function destroy(chat: ChatSDK, ended: Promise<undefined>): Promise<void> {
  // Rejects if nobody is signed in, but destroys the instance all the same.
  const isDestroyed = chat.destroy().then(
    () => true,
    () => true,
  )
  // If the session ends at this moment, the library never answers the first call. Don't repeat it otherwise: that could
  // remove the next user's instance.
  if (!(await Promise.race([isDestroyed, ended]))) await chat.destroy().catch(() => {})
}

/** The client for production builds. It uses the hosted service's own library, which loads with the first login. */
export class HostedClient extends MessagingClient {
  private library?: Promise<typeof Library>
  private stay?: Stay
  /** `create()` returns the previous user's instance until it is destroyed. */
  private left: Promise<unknown> = Promise.resolve()

  protected async enter({ userID, userSig }: Credentials): Promise<void> {
    const stay: Stay = {}
    this.stay = stay
    this.library ??= untilLoaded(async () => (await import('@tencentcloud/chat')).default)
    const library = await this.library
    await this.left
    if (this.stay !== stay) return

    const chat = library.create({ SDKAppID: this.appId, proxyServer: this.address || undefined })
    chat.setLogLevel(NO_LOG)
    const translate = translator(library)
    const ended = new Promise((resolve) => chat.on(library.EVENT.KICKED_OUT, resolve)).then(() => pause(0))
    Object.assign(stay, { chat, ended, questions: questionsTo(chat, translate) })
    this.profile = { userID, nick: '', avatar: '' }
    this.hear(library, stay, translate)
    try {
      await chat.login({ userID, userSig })
    } catch (reason) {
      if (this.stay === stay) this.close()
      throw failureOf(reason)
    }
  }

  protected close(): void {
    const { chat, ended } = this.stay ?? {}
    this.stay = undefined
    if (chat && ended) this.left = destroy(chat, ended)
  }

  protected async call<Name extends keyof Calls>(name: Name, ...data: Parameters<Calls[Name]>) {
    const { questions } = this.stay ?? {}
    if (!questions) throw silence('聊天尚未登录')
    try {
      return await Promise.race([questions[name](...data), tooLate()])
    } catch (reason) {
      throw failureOf(reason)
    }
  }

  private hear({ EVENT, TYPES: words }: typeof Library, stay: Stay, translate: Translator): void {
    const on = <Data>(event: Library.EVENT, tell: (data: Data) => void) =>
      stay.chat!.on(event, ({ data }: { data: Data }) => this.stay === stay && tell(data))
    const { messageOf, conversationsOf } = translate

    for (const name of [
      'SDK_READY',
      'SDK_NOT_READY',
      'PROFILE_UPDATED',
      'BLACKLIST_UPDATED',
      'ERROR',
    ] as const)
      on(EVENT[name], () => this.emit(name))
    on(EVENT.MESSAGE_RECEIVED, (all: Message[]) => this.emit('MESSAGE_RECEIVED', all.map(messageOf)))
    on(EVENT.MESSAGE_REVOKED, (all: Message[]) => {
      // The library knows the sender and the content only of messages that it has received itself.
      const known = all.filter(({ from }) => from)
      const others = all.filter(({ from }) => !from)
      // The app expects a recalled message to arrive again.
      const again = known.map((one) => ({ ...messageOf(one), isRevoked: true }))
      if (known.length) this.emit('MESSAGE_RECEIVED', again)
      if (others.length) this.emit('MESSAGE_REVOKED', others)
    })
    on(EVENT.CONVERSATION_LIST_UPDATED, (all: Conversation[]) =>
      this.emit('CONVERSATION_LIST_UPDATED', conversationsOf(all)),
    )
    on(EVENT.NET_STATE_CHANGE, ({ state }: { state: Library.TYPES }) =>
      this.emit('NET_STATE_CHANGE', { isConnected: state === words.NET_STATE_CONNECTED }),
    )
    on(EVENT.KICKED_OUT, ({ type }: { type?: Library.TYPES }) => {
      this.leave(silence())
      this.emit('KICKED_OUT', { isExpired: type === words.KICKED_OUT_USERSIG_EXPIRED })
    })
  }
}
