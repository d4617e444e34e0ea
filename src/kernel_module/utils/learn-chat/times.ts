import { appInfo } from '../../common/appInfo'
import { formatBy, instantOf } from '../util/schoolTime'
import type { ConversationMessage } from './types'

/** Messages that follow each other within this time (ms) stand under one date. */
const PAUSE = 300_000

/** The line with date and time above a message; none where it follows the one before within five minutes. */
function labelOf(previous: string | null | undefined, sendTime?: string): string | null {
  const isSoon = instantOf(sendTime) - instantOf(previous) < PAUSE
  const pattern = appInfo.platform === 'ios' ? 'YYYY年MM月DD日 HH:mm' : 'YYYY年MM月D日 H:mm'
  return isSoon || !sendTime ? null : formatBy(sendTime, pattern)
}

/** Gives a message its line with date and time. */
export function formatnewTime<Message extends ConversationMessage>(
  previous: string | null | undefined,
  message: Message,
): Message {
  return Object.assign(message, { newTime: labelOf(previous, message.sendTime) })
}

/** The same for a list, oldest first. Messages that nothing is known of have no part in it. */
export function labelTimes<Message extends ConversationMessage>(messages: Message[]): Message[] {
  let previous: string | undefined
  return messages.map((message) => {
    if (!message.MsgContent) return message
    const newTime = labelOf(previous, message.sendTime)
    previous = message.sendTime
    // What is on show notices another message, not one that has changed inside.
    return newTime === message.newTime ? message : { ...message, newTime }
  })
}

/** Oldest first. A message without a time follows the one that stands before it. */
export function inOrder<Message extends Pick<ConversationMessage, 'sendTime'>>(
  messages: Message[],
): Message[] {
  let last = -Infinity
  return messages
    .map((message) => ({ message, time: (last = instantOf(message.sendTime) || last) }))
    .sort((one, other) => one.time - other.time || 0)
    .map(({ message }) => message)
}
