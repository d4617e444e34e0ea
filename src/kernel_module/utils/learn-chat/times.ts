import dayjs from 'dayjs'
import { $store } from '../../store'
import type { ConversationMessage } from './types'

/** "2021-03-05 09:07:33", with a blank or a "T", in the phone's own time. */
export const timeOf = (text?: string | null): number => (text ? dayjs(text).valueOf() : NaN)

/** Messages that follow each other within this time (ms) stand under one date. */
const PAUSE = 300_000

/** Gives a message its line with date and time, unless it follows the one before within five minutes. */
export function formatnewTime<Message extends ConversationMessage>(
  previous: string | null | undefined,
  message: Message,
): Message {
  const { sendTime } = message
  const isSoon = timeOf(sendTime) - timeOf(previous) < PAUSE
  const pattern = $store.global.systemInfo.platform === 'ios' ? 'YYYY年MM月DD日 HH:mm' : 'YYYY年MM月D日 H:mm'
  message.newTime = isSoon || !sendTime ? null : dayjs(sendTime).format(pattern)
  return message
}

/** The same for a list, oldest first. Messages that nothing is known of have no part in it. */
export function labelTimes<Message extends ConversationMessage>(messages: Message[]): Message[] {
  let previous: string | undefined
  for (const message of messages) {
    if (!message.MsgContent) continue
    formatnewTime(previous, message)
    previous = message.sendTime
  }
  return messages
}
