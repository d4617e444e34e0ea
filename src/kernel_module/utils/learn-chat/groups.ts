/** Groups, conversations and profiles of the messaging service, with the app's default parameters. */
import { bus } from '@/phone/bus'
import {
  REFUSED,
  TYPES,
  type ConversationType,
  type ImConversation,
  type ImProfile,
  type MessagingClient,
} from '@/phone/messaging'
import { log } from '../../tools/log'
import { imClient, imReady } from './imSession'
import { formatMessage } from './received'

/**
 * Only the display name is cut. A group ID of 40 characters gives a name of its first 30, while
 * the group is still created and joined by the whole ID.
 */
const LONGEST_NAME = 30
const MESSAGES = 15
const MEMBERS = 30

/**
 * Runs one request on the client that exists at the time of the call. It needs a created client,
 * not a finished login. Failures are logged and thrown again, so each caller decides whether to
 * pass them on or swallow them. A missing client rejects too, but without a log entry.
 */
async function ask<T>(name: string, question: (client: MessagingClient) => Promise<T>): Promise<T> {
  if (!imClient) throw new Error('聊天还在初始化中！')
  try {
    return await question(imClient)
  } catch (reason) {
    log.warn(`Tim-Log-Error：${name}`, (reason as { code?: number }).code)
    throw reason
  }
}

export const joinGroup = (groupID: string) =>
  ask('加群后返回数据', (client) => client.joinGroup({ groupID, type: TYPES.GRP_PUBLIC }))

/** If somebody else has just created the group, join theirs. */
export async function createGroup(groupID: string) {
  const group = {
    groupID,
    type: TYPES.GRP_PUBLIC,
    name: groupID.slice(0, LONGEST_NAME),
    joinOption: TYPES.JOIN_OPTIONS_FREE_ACCESS,
  }
  // A failure here is ignored whatever its reason, because the join below settles it: it works if
  // somebody else made the group, and otherwise its own error reaches the caller.
  await ask('创建群', (client) => client.createGroup(group)).catch(() => {})
  return joinGroup(groupID)
}

/** The first person to join a lesson's group creates it. */
export async function joinRoom(groupID: string, _name = '', create = true) {
  try {
    await ask('查找群', (client) => client.searchGroupByID(groupID))
  } catch (reason) {
    // Only this code leads to creating the group. Any other failure, such as a missing client, is
    // passed on, as is this one when `create` is false. `createGroup` joins as well, so the join
    // below is skipped.
    if (create && (reason as { code?: number }).code === REFUSED.group) return createGroup(groupID)
    throw reason
  }
  return joinGroup(groupID)
}

/** Loads a page of messages and emits it as "historyChatMessage-" + type + id. */
export function getHistory(id: string, type: ConversationType, nextReqMessageID = ''): void {
  const page = { conversationID: type + id, count: MESSAGES, nextReqMessageID }
  // If the request fails, nothing is emitted, so listeners can't wait for the event as a sign that
  // loading has ended.
  ask('获取历史消息', (client) => client.getMessageList(page)).then(
    ({ data }) =>
      bus.emit(`historyChatMessage-${type}${id}`, data.messageList.map(formatMessage), data.nextReqMessageID),
    () => {},
  )
}

export async function getConversationProfile(id: string, type: ConversationType): Promise<ImConversation> {
  return (await ask('获取会话资料', (client) => client.getConversationProfile(type + id))).data.conversation
}

/**
 * `offset` counts members, not pages: 0 returns the first 30 at most, and 30 continues after them.
 */
export async function getGroupMemberList(groupID: string, offset = 0): Promise<ImProfile[]> {
  const page = { groupID, count: MEMBERS, offset }
  return (await ask('获取成员列表', (client) => client.getGroupMemberList(page))).data.memberList
}

export async function getUserProfile(userIDList: string[]): Promise<ImProfile[]> {
  return (await ask('获取用户信息', (client) => client.getUserProfile({ userIDList }))).data
}

export async function getConversationList(): Promise<ImConversation[]> {
  // Stricter than the check in `ask`: the client exists before its login has finished, but
  // `imReady` is set only by the first "SDK_READY".
  if (!imReady) throw new Error('聊天还在初始化中！')
  return (await ask('获取会话列表', (client) => client.getConversationList())).data.conversationList
}

export function setMessageRead(id: string, type: ConversationType): void {
  ask('消息已读', (client) => client.setMessageRead({ conversationID: type + id })).catch(() => {})
}
