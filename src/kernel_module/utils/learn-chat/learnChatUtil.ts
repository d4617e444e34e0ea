/** The learner's class chats go through the gateway, which stores the history and sends in the learner's name. */
import { bus } from '@/phone/bus'
import { TYPES, type ConversationType } from '@/phone/messaging'
import { showToast } from '@/phone/screen'
import { postAction, postJson } from '../../api/api'
import { getConversationMessageList } from '../../api/common'
import { globel } from '../../api/globel'
import { useConversationStore } from '../../store/timModules/conversation'
import { currentUser, inSession } from '../../tools/calls/session'
import { decodeMessages } from './decode'
import { asText, recordIn } from './fields'
import { setMessageRead } from './groups'
import { labelTimes } from './times'
import type { ConversationMessage, ConversationRecord, GroupMemberRecord } from './types'

export interface ChatSendRequest {
  /** the text, a picture's URL, or JSON with `type` and `title` */
  content: string
  contentType: 'TEXT' | 'IMG' | 'TIM_CUSTOM_ELEM'
  groupId?: string
  teacherProxyId?: string
  stuId?: string
}

export type SentKind = '' | 'IMAGE' | 'WELCOME' | 'AT'

function requestFor(text: string, kind: SentKind): ChatSendRequest {
  if (!kind) return { content: text, contentType: 'TEXT' }
  if (kind === 'IMAGE') return { content: recordIn(text, { url: asText })?.url ?? '', contentType: 'IMG' }
  return { content: JSON.stringify({ type: kind, title: text }), contentType: 'TIM_CUSTOM_ELEM' }
}

function bodyOf({
  content,
  contentType,
}: ChatSendRequest): Pick<ConversationMessage, 'MsgType' | 'MsgContent'> {
  if (contentType === 'TEXT') return { MsgType: TYPES.MSG_TEXT, MsgContent: { Text: content } }
  if (contentType === 'IMG') {
    const Ext = JSON.stringify({ imgUrl: content, type: 'IMG' })
    return { MsgType: TYPES.MSG_CUSTOM, MsgContent: { Ext, Data: 'IMG', imgUrl: content } }
  }
  const { type, title } = recordIn(content, { type: asText, title: asText }) ?? {}
  return { MsgType: TYPES.MSG_CUSTOM, MsgContent: type === 'AT' ? { Data: type, title } : {} }
}

/** The message that was just sent, to show before the service delivers it. */
export const handleSendMessage = (request: ChatSendRequest, receiverId: string): ConversationMessage => ({
  senderId: currentUser().id,
  receiverId,
  ...bodyOf(request),
  ...request,
})

/** The request core shows a toast if the gateway refuses. */
export async function sendMessages(
  id: string,
  text: string,
  chatType: ConversationType,
  kind: SentKind = '',
): Promise<void> {
  const isGroup = chatType === TYPES.CONV_GROUP
  const request = { ...requestFor(text, kind), ...(isGroup ? { groupId: id } : { teacherProxyId: id }) }
  await postAction(isGroup ? globel.stuGroupSend : globel.stuC2CSend, request)
  if (kind !== 'WELCOME') bus.emit(`newChatMessage-${chatType}${id}`, handleSendMessage(request, id))
}

/** Returns a page of messages, the newest or those before `lastTime`, and emits it as an event of this chat. */
export async function getNewMessgaeHistory(
  id: string,
  chatType: ConversationType,
  type = '',
  lastTime = '',
  reload = false,
): Promise<ConversationMessage[]> {
  const page = await inSession(getConversationMessageList(chatType, id, { senders: type, lastTime }))
  if (!page) {
    showToast({ title: '没有更多啦', duration: 1500 })
    return []
  }
  const { currentConversation: conversation, currentMemberList: members } = useConversationStore()
  const messages = labelTimes(decodeMessages(page, { conversation, members }))
  bus.emit(`${reload ? 'reloadHistoryChatMessage' : 'newhistoryChatMessage'}-${chatType}${id}`, messages)
  return messages
}

/** Makes a chat the current one and loads its newest messages and its `members`, some of whom may be known already. */
export async function checkoutConversation(
  conversation: ConversationRecord & { id: string; type: ConversationType },
  members?: GroupMemberRecord[],
): Promise<ConversationMessage[]> {
  const store = useConversationStore()
  store.resetCurrentConversation()
  store.updateCurrentConversation(conversation)
  store.updateCurrentMemberList(members)
  // The messages show at once. They get their senders' names and photos when the members have loaded.
  if (conversation.type === TYPES.CONV_GROUP) void store.getGroupMemberList(conversation.id).catch(() => {})
  return getNewMessgaeHistory(conversation.id, conversation.type)
}

/** Marks the chat as read. Resolves with true once the gateway has removed the user's mentions in it. */
export async function markRead(id: string, type: ConversationType): Promise<boolean> {
  setMessageRead(id, type)
  if (type !== TYPES.CONV_GROUP) return false
  const seen = { groupId: id, userId: currentUser().id }
  return postJson(globel.getLastReadTime, seen, { isSilent: true }).then(
    () => true,
    () => false,
  )
}
