/** Sends through the messaging service. Rejects if that fails, so that the input can keep the text. */
import { bus } from '@/phone/bus'
import {
  REFUSED,
  TYPES,
  type ConversationType,
  type ImMessage,
  type MessagingClient,
} from '@/phone/messaging'
import { showToast } from '@/phone/screen'
import {
  getAdviceMessageList,
  getScheduleMessageList,
  sendAdviceMessage,
  sendScheduleMessage,
  type MessageCopy,
} from '../../api/common'
import type { StoredChatMessage } from '../../api/paths'
import { CHAT_TYPE } from '../../common/baseInfo'
import { Failure, kindOf } from '../../tools/failure'
import { log } from '../../tools/log'
import { askSilently } from '../../tools/calls/ajax'
import { longerDelay, nextChance } from '../../tools/calls/retry'
import { currentUser, inSession } from '../../tools/calls/session'
import { instantOf } from '../util/schoolTime'
import { hasSameText, isOwn } from './copies'
import { asText, recordIn } from './fields'
import { imClient } from './imSession'
import { formatMessage, withBreaks } from './received'
import type { ChatMessageRecord } from './types'

/** pages to search for a message: a minute in a class that writes 40 a second, the most that the service allows */
const PAGES = 160
/** messages of the gateway's history to search, which has no numbers: half a minute in such a class */
const COPIES = 960

const UNSAFE = '消息不安全,请重新填写'

/** 13800000001 → 138****0001 */
const masked = (telphone = '') => telphone.replace(/(\d{3})\d*(\d{4})/, '$1****$2')

function sender() {
  const { id, nickName, stuName, telphone, photo } = currentUser()
  return { fromId: id, fromName: nickName || stuName || masked(telphone) || '学员', fromPhoto: photo }
}

/**
 * Whether the group has the message with this ID. The search begins after `sequence`, the number of the newest message when it
 * was sent: in a busy class, hundreds may have followed since.
 */
export async function isWithService(groupID: string, ID: string, sequence: number): Promise<boolean> {
  for (let page = 1; page <= PAGES; page++) {
    const { data } = await signedInClient().getLaterMessages({ groupID, sequence })
    if (data.messageList.some((message) => message.ID === ID)) return true
    if (data.lastSequence <= sequence) return false
    sequence = data.lastSequence
  }
  throw new Failure('unanswered')
}

function signedInClient(): MessagingClient {
  if (!imClient) throw new Failure('refused')
  return imClient
}

/** Resolves with the message as the service returns it. */
async function sent(message: ImMessage, tell?: (reason: string) => void): Promise<ImMessage> {
  try {
    return (await signedInClient().sendMessage(message)).data.message
  } catch (reason) {
    const { code, message: text } = reason as { code?: number; message: string }
    log.warn('sendMessage error:', code)
    if (code === REFUSED.content) showToast({ title: UNSAFE })
    else tell?.(text)
    throw reason
  }
}

const toast = (title: string) => showToast({ title })

/** Pass the `ID` of a failed attempt to send it again: the service ignores a second message with the same ID. */
function sendRecord(
  conversationType: ConversationType,
  to: string,
  record: ChatMessageRecord,
  ID?: string,
): Promise<ImMessage> {
  Object.assign(record, sender())
  const text = JSON.stringify(record)
  // A busy group's service drops messages, and entry notices must not push out what people write.
  const priority = record.sysType === CHAT_TYPE.STUDENT_ENTER ? TYPES.MSG_PRIORITY_LOWEST : undefined
  const message = signedInClient().createTextMessage({ to, conversationType, payload: { text }, priority })
  return sent({ ...message, ID: ID ?? message.ID })
}

/** Where the gateway keeps its copies of a chat's messages. */
interface Archive {
  send: (copy: MessageCopy) => Promise<unknown>
  load: (conversationId: string) => Promise<StoredChatMessage[] | null>
}

const LESSONS: Archive = {
  send: sendScheduleMessage,
  load: (lessonId) => getScheduleMessageList(lessonId, { size: COPIES }),
}
const CONSULTATIONS: Archive = { send: sendAdviceMessage, load: getAdviceMessageList }

/** The phone's clock may be ahead of the gateway's (ms). */
const CLOCK_ERROR = 60_000

/**
 * Stores a copy at the gateway, for the history. The others have the message already, so a failure shows no toast. The
 * app tries once more, unless only the response was lost.
 */
async function mirror({ send, load }: Archive, conversationId: string, copied: Copied) {
  const { sysType = 0, messBody, to } = copied
  const since = Date.now() - CLOCK_ERROR
  const post = () => askSilently(() => send({ conversationId, sysType, messBody, to }))
  const isCopy = (kept: StoredChatMessage) =>
    isOwn(kept) && hasSameText(kept, copied) && instantOf(kept.sendTime) > since
  try {
    await post()
  } catch (reason) {
    if (kindOf(reason) === 'ended') return
    await inSession(nextChance(longerDelay()))
    const copies = await askSilently(() => load(conversationId)).catch(() => null)
    if (!copies?.some(isCopy)) await post()
  }
}

/** Nobody waits for the copy. */
const keepCopy = (...copy: Parameters<typeof mirror>) => void mirror(...copy).catch(() => {})

type Copied = Pick<ChatMessageRecord, 'sysType' | 'messBody' | 'to'>

/** Sends to a lesson's chat, whose group has the lesson's id. Call `announceInLesson` once it has arrived. */
export const postToLesson = (groupID: string, record: ChatMessageRecord, ID?: string): Promise<ImMessage> =>
  sendRecord(TYPES.CONV_GROUP, groupID, record, ID)

/** `time`: when the messaging service received it, unless its response was lost */
export function announceInLesson(
  groupID: string,
  record: ChatMessageRecord,
  id: string,
  time?: number,
): void {
  const { sysType, messBody } = record
  const message = { ...record, ...sender(), id, time, messBody: withBreaks(messBody) }
  bus.emit(`chatMessage-${TYPES.CONV_GROUP}${groupID}`, { to: groupID, message })
  keepCopy(LESSONS, groupID, { sysType, messBody, to: groupID })
}

export async function sendActivityMessage(groupID: string, record: ChatMessageRecord): Promise<void> {
  const { ID, time } = await postToLesson(groupID, record)
  announceInLesson(groupID, record, ID, time)
}

/** Sends to a teacher in a consultation. */
export async function sendSeekMessage(
  conversationId: string,
  to: string,
  record: ChatMessageRecord,
): Promise<void> {
  const { sysType, messBody } = record
  const message = await sendRecord(TYPES.CONV_C2C, to, record)
  bus.emit(`chatMessage-${message.conversationID}`, { to, message: formatMessage(message) })
  keepCopy(CONSULTATIONS, conversationId, { sysType, messBody, to })
}

/** Custom message types: their code and their fields. */
const kinds: Record<string, { data: string; fields: (text: string) => object } | undefined> = {
  IMAGE: { data: 'IMG', fields: (text) => ({ imgUrl: recordIn(text, { url: asText })?.url }) },
  AUDIO: { data: 'Audio', fields: (url) => ({ url }) },
  WELCOME: { data: 'WELCOME', fields: (title) => ({ title }) },
  AT: { data: 'AT', fields: (title) => ({ title }) },
}

/** Sends to a class chat without the gateway, so the message isn't in the history. */
export async function sendPlanClassMessage(
  to: string,
  text: string,
  chatType: ConversationType,
  kind = '',
): Promise<void> {
  const client = signedInClient()
  const conversationType = chatType === TYPES.CONV_GROUP ? TYPES.CONV_GROUP : TYPES.CONV_C2C
  const custom = kinds[kind]
  const message = custom
    ? client.createCustomMessage({
        to,
        conversationType,
        payload: {
          data: custom.data,
          extension: JSON.stringify({ type: custom.data, ...custom.fields(text) }),
        },
      })
    : client.createTextMessage({ to, conversationType, payload: { text } })
  // The app sends welcomes by itself. An error toast would look as if the user's own message had failed.
  await sent(message, kind === 'WELCOME' ? undefined : toast)
  bus.emit(`chatMessage-${chatType}${to}`, [formatMessage(message)])
}
