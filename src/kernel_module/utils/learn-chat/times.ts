import { appInfo } from '../../common/appInfo'
import { formatBy, instantOf } from '../util/schoolTime'
import type { ConversationMessage } from './types'

/** in milliseconds; messages closer together share one date */
const PAUSE = 300_000

/** The date above a message, or `null` if it follows the previous one within five minutes. */
function labelOf(previous: string | null | undefined, sendTime?: string): string | null {
  const isSoon = instantOf(sendTime) - instantOf(previous) < PAUSE
  const pattern = appInfo.platform === 'ios' ? 'YYYY年MM月DD日 HH:mm' : 'YYYY年MM月D日 H:mm'
  return isSoon || !sendTime ? null : formatBy(sendTime, pattern)
}

/** Adds the date to show above the message. */
export function formatnewTime<Message extends ConversationMessage>(
  previous: string | null | undefined,
  message: Message,
): Message {
  return Object.assign(message, { newTime: labelOf(previous, message.sendTime) })
}

/** The same for a list, oldest first. Skips messages without content. */
export function labelTimes<Message extends ConversationMessage>(messages: Message[]): Message[] {
  let previous: string | undefined
  return messages.map((message) => {
    if (!message.MsgContent) return message
    const newTime = labelOf(previous, message.sendTime)
    previous = message.sendTime
    // Copy the message: components don't notice changes inside it.
    return newTime === message.newTime ? message : { ...message, newTime }
  })
}

type Times = Pick<ConversationMessage, 'time' | 'sendTime'>

/**
 * In milliseconds. The messaging service's time comes first: the gateway may store a message late, or the app may take
 * the copy of another one with the same text for it.
 */
export const sentAt = ({ time, sendTime }: Times): number => (time ? time * 1000 : instantOf(sendTime))

/** Sorts by time, oldest first. A message without a time stays after the one before it. */
export function inOrder<Message extends Times>(messages: Message[]): Message[] {
  let last = -Infinity
  return messages
    .map((message) => ({ message, time: (last = sentAt(message) || last) }))
    .sort((one, other) => one.time - other.time || 0)
    .map(({ message }) => message)
}
