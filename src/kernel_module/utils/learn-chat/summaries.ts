/*
 * Prepares conversations for display in a list. `withSummary` adds a readable time and one line of
 * text to the last message, and `withStoredGroups` appends an entry for each stored group that the
 * list lacks. Both leave the conversations they are given unchanged.
 */
import { TYPES } from '@/phone/messaging'
import { getStored } from '@/phone/storage'
import { formatBy } from '../util/schoolTime'
import { bodyFields, cardFields } from './decode'
import { recordIn } from './fields'
import { isMarkup, markupText } from './messageNodes'
import type { ConversationRecord } from './types'

type LastMessage = NonNullable<ConversationRecord['lastMessage']>

/** 2021/03/05, or 09:07 if it is today. */
export function lastTimeText(seconds: number): string {
  // Compares calendar days, not a span of 24 hours: at 00:01, a message from 23:59 already shows
  // its date. `seconds` becomes milliseconds first.
  const isToday = formatBy(seconds * 1000, 'YYYYMMDD') === formatBy(Date.now(), 'YYYYMMDD')
  return formatBy(seconds * 1000, isToday ? 'HH:mm' : 'YYYY/MM/DD')
}

/** One line of plain text for the list of conversations; `undefined` if the message can't be read. */
function titleOf({ type, payload, title }: LastMessage): string | undefined {
  if (type === TYPES.MSG_CUSTOM) {
    const card = recordIn(payload?.extension, cardFields)?.title
    // The payload's `data` decides whether the title is markup. If the extension has no title, the
    // message's own one takes its place.
    return isMarkup(payload?.data) ? markupText(card ?? title) : (card ?? title)
  }
  const message = recordIn(payload?.text, bodyFields)
  // A text message can carry a custom one inside, which has no line of its own to show.
  return message?.MsgType === TYPES.MSG_CUSTOM ? '[图片]' : (message?.MsgContent?.Text ?? title)
}

/** Conversations without messages have neither text nor time. */
export function withSummary(conversation: ConversationRecord): ConversationRecord {
  const { lastMessage } = conversation
  // A time of 0 counts as no time too.
  if (!lastMessage?.lastTime) return conversation
  const summary = { _lastTime: lastTimeText(lastMessage.lastTime), title: titleOf(lastMessage) }
  return { ...conversation, lastMessage: { ...lastMessage, ...summary } }
}

/** Appends the groups without messages, which the service doesn't list. */
export function withStoredGroups(conversations: ConversationRecord[]): ConversationRecord[] {
  const groups = getStored('groupList', [])
  // Conversations without a group profile only add `undefined` here.
  const known = new Set(conversations.map(({ groupProfile }) => groupProfile?.groupID))
  const missing = groups.filter(({ groupID }) => !known.has(groupID))
  return [
    ...conversations,
    ...missing.map((groupProfile): ConversationRecord => ({
      conversationID: TYPES.CONV_GROUP + groupProfile.groupID,
      lastMessage: {},
      peerReadTime: 0,
      type: TYPES.CONV_GROUP,
      unreadCount: 0,
      _isInfoCompleted: false,
      groupProfile,
    })),
  ]
}
