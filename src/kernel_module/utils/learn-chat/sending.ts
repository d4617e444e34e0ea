/** Sends through the messaging service. Each call tells whether the message went out, so that an input can keep it. */
import { bus } from '@/phone/bus'
import { REFUSED, TYPES, type ConversationType, type ImMessage } from '@/phone/messaging'
import { showToast } from '@/phone/screen'
import { sendAdviceMessage, sendScheduleMessage, type MessageCopy } from '../../api/common'
import { log } from '../../tools/log'
import { currentUser } from '../../tools/calls/session'
import { recordIn } from './decode'
import { imClient } from './imSession'
import { formatMessage, withBreaks } from './received'
import type { ChatMessageRecord, FormattedChatMessage } from './types'

export const UNSAFE = '消息不安全,请重新填写'

/** 13800000001 → 138****0001 */
const masked = (telphone = '') => telphone.replace(/(\d{3})\d*(\d{4})/, '$1****$2')

function sender() {
  const { id, nickName, stuName, telphone, photo } = currentUser()
  return { fromId: id, fromName: nickName || stuName || masked(telphone) || '学员', fromPhoto: photo }
}

/** The message as the service took it; nothing where it did not. */
async function sent(message: ImMessage, tell?: (reason: string) => void): Promise<ImMessage | undefined> {
  try {
    return (await imClient!.sendMessage(message)).data.message
  } catch (reason) {
    const { code, message: text } = reason as { code?: number; message: string }
    log.warn('sendMessage error:', code)
    if (code === REFUSED.content) showToast({ title: UNSAFE })
    else tell?.(text)
    return undefined
  }
}

const toast = (title: string) => showToast({ title })

async function sendRecord(
  conversationType: ConversationType,
  to: string,
  record: ChatMessageRecord,
  announced: (message: ImMessage) => FormattedChatMessage,
): Promise<boolean> {
  if (!imClient) return false
  Object.assign(record, sender())
  const text = JSON.stringify(record)
  const message = await sent(imClient.createTextMessage({ to, conversationType, payload: { text } }))
  if (message) bus.emit(`chatMessage-${message.conversationID}`, { to, message: announced(message) })
  return !!message
}

/** The gateway keeps a copy. The message is there without it, too. */
function mirror(send: (copy: MessageCopy) => Promise<unknown>, conversationId: string, copy: Copied) {
  const { sysType = 0, messBody, to } = copy
  send({ conversationId, sysType, messBody, to }).catch(() => {})
}

type Copied = Pick<ChatMessageRecord, 'sysType' | 'messBody' | 'to'>

/** Into the chat of a lesson, whose group has the lesson's id. */
export async function sendActivityMessage(groupID: string, record: ChatMessageRecord): Promise<boolean> {
  const { sysType, messBody } = record
  const isSent = await sendRecord(TYPES.CONV_GROUP, groupID, record, ({ ID, payload }) => {
    const own = recordIn<ChatMessageRecord>(payload?.text)
    return { ...own, id: ID, messBody: withBreaks(own?.messBody ?? '') }
  })
  if (isSent) mirror(sendScheduleMessage, groupID, { sysType, messBody, to: groupID })
  return isSent
}

/** To a teacher who gives advice. */
export async function sendSeekMessage(
  conversationId: string,
  to: string,
  record: ChatMessageRecord,
): Promise<boolean> {
  const { sysType, messBody } = record
  const isSent = await sendRecord(TYPES.CONV_C2C, to, record, formatMessage)
  if (isSent) mirror(sendAdviceMessage, conversationId, { sysType, messBody, to })
  return isSent
}

/** Custom kinds: their code, and what their fields are. */
const kinds: Record<string, { data: string; fields: (text: string) => object } | undefined> = {
  IMAGE: { data: 'IMG', fields: (text) => ({ imgUrl: recordIn<{ url: string }>(text)?.url }) },
  AUDIO: { data: 'Audio', fields: (url) => ({ url }) },
  WELCOME: { data: 'WELCOME', fields: (title) => ({ title }) },
  AT: { data: 'AT', fields: (title) => ({ title }) },
}

/** Into a class chat, past the gateway: no history has it. */
export async function sendPlanClassMessage(
  to: string,
  text: string,
  chatType: ConversationType,
  kind = '',
): Promise<boolean> {
  if (!imClient) return false
  const conversationType = chatType === TYPES.CONV_GROUP ? TYPES.CONV_GROUP : TYPES.CONV_C2C
  const custom = kinds[kind]
  const message = custom
    ? imClient.createCustomMessage({
        to,
        conversationType,
        payload: {
          data: custom.data,
          extension: JSON.stringify({ type: custom.data, ...custom.fields(text) }),
        },
      })
    : imClient.createTextMessage({ to, conversationType, payload: { text } })
  // Nobody has written a welcome: who reads of its failure would take it for that of their message.
  const isSent = !!(await sent(message, kind === 'WELCOME' ? undefined : toast))
  if (isSent) bus.emit(`chatMessage-${chatType}${to}`, [formatMessage(message)])
  return isSent
}
