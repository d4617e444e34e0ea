/** Chats: class groups, chats between two users, and the groups of live lessons. */
import { flag, type Flag, isYes } from '../../src/kernel_module/utils/util/flag'
import type { ImPayload } from '../../src/phone/messaging/types'
import { kept } from '../lib/state'
import { type ContentType, privateTalks, said, talkOf } from './chats/talks'
import { type PlanClass, type Subject, studyOf } from './classes'
import { id } from './ids'
import type { Org } from './orgs'
import { personNamed, type School } from './school'
import { type Teacher, teachersOf } from './teachers'
import { now } from './time'

export type { ContentType } from './chats/talks'

export interface Body {
  MsgType: 'TIMTextElem' | 'TIMCustomElem'
  MsgContent: { Text?: string; Data?: string; Ext?: string }
}

export interface ChatMessage {
  id: string
  from: string
  sendTime: string
  /** A message that one phone sent to others directly. The gateway doesn't know it. */
  direct?: { type: string; payload: ImPayload }
  /** A message that was sent through the gateway, which keeps it as history. */
  record?: { contentType: ContentType; body: Body }
  isRevoked?: boolean
}

export interface Member {
  userId: string
  userName: string
  photo: string
  type: 'SUPERVISOR' | 'HEAD_TEACHER' | 'STUDENT'
  statesQuiet: Flag
  statesClose: Flag
  groupId: string
}

export interface Chat {
  type: 'GROUP' | 'C2C'
  /** The group's id. Empty for a chat of two. */
  id: string
  name: string
  messages: ChatMessage[]
  /** The two users of a chat, or users who have joined a lesson's group. */
  people: Set<string>
  /** The teachers and learners of a class group. */
  classMembers?: () => Omit<Member, 'statesQuiet' | 'statesClose' | 'groupId'>[]
  /** How many messages each user has seen. */
  seen: Map<string, number>
  /** What the staff has set for a member: muted in the group, or excluded from private chats. */
  states: Map<string, Partial<Pick<Member, 'statesQuiet' | 'statesClose'>>>
  /** Only staff may write. */
  isQuiet?: boolean
}

/** The messaging service's id of a message. The gateway has its own for those that were sent through it. */
export const serviceIdOf = ({ id, from, direct }: ChatMessage) => (direct ? id : `${from}-${id}`)

type NewChat = Pick<Chat, 'type' | 'id' | 'name'> & Partial<Chat>
const newChat = (chat: NewChat): Chat => ({
  messages: [],
  people: new Set(),
  seen: new Map(),
  states: new Map(),
  ...chat,
})

export const groupIdOf = (planId = '', subjectId = '') =>
  id(`group${planId}`, Number(subjectId.slice(-3)) || 1)

/** The learning supervisor, who isn't the head teacher. */
const supervisorOf = (org: Org, { headTeacher }: PlanClass) =>
  teachersOf(org).findLast((teacher) => teacher !== headTeacher)

const teacherMember = ({ id: userId, name: userName, photo }: Teacher, type: Member['type']) => ({
  userId,
  userName,
  photo,
  type,
})

function classGroup(org: Org, plan: PlanClass, subject: Subject): Chat {
  const supervisor = supervisorOf(org, plan)
  const chat = newChat({
    type: 'GROUP',
    id: groupIdOf(plan.id, subject.id),
    name: plan.name,
    classMembers: () => [
      ...(supervisor ? [teacherMember(supervisor, 'SUPERVISOR')] : []),
      teacherMember(plan.headTeacher, 'HEAD_TEACHER'),
      ...[...plan.members].map(({ id: userId, stuName, nickName, photo }) => ({
        userId,
        userName: stuName || nickName,
        photo,
        type: 'STUDENT' as const,
      })),
    ],
  })
  // In every class, one learner is muted and another one is excluded from private chats.
  const [muted, closed] = [...plan.members].slice(-2)
  if (muted && closed) {
    chat.states.set(muted.id, { statesQuiet: flag(true) })
    chat.states.set(closed.id, { statesClose: flag(true) })
  }
  const talk = talkOf({ org, plan, subject, supervisor: supervisor ?? plan.headTeacher })
  for (const { from, sendTime, ...record } of talk) addRecord(chat, from, record, sendTime)
  for (const { userId } of membersOf(chat)) chat.seen.set(userId, chat.messages.length)
  return chat
}

const pair = (one: string, other: string) => [one, other].sort().join(' ')

const newPair = (one: string, other: string) =>
  newChat({ type: 'C2C', id: '', name: '', people: new Set([one, other]) })

function oldPairs(org: Org): Chat[] {
  const idOf = (name: string) => personNamed(org, name).id
  return (privateTalks[org.ocode] ?? []).map(({ teacher, learner, lines }) => {
    const chat = newPair(idOf(teacher), idOf(learner))
    for (const { from, sendTime, ...record } of said(lines, idOf)) addRecord(chat, from, record, sendTime)
    return chat
  })
}

/** Chats by the group's id, or by the two users' ids. */
const chatsOf = kept((school: School) => {
  const groups = school.orgs.flatMap((org) =>
    studyOf(org).plans.flatMap((plan) => plan.subjects.map((subject) => classGroup(org, plan, subject))),
  )
  const pairs = school.orgs.flatMap(oldPairs)
  return new Map<string, Chat>([
    ...groups.map((chat) => [chat.id, chat] as const),
    ...pairs.map((chat) => [pair(...([...chat.people] as [string, string])), chat] as const),
  ])
})

export const groupNamed = (school: School, groupId: string) => chatsOf(school).get(groupId)

export function newGroup(school: School, groupId: string, name: string): Chat {
  const chat = newChat({ type: 'GROUP', id: groupId, name })
  chatsOf(school).set(groupId, chat)
  return chat
}

export function chatOfTwo(school: School, one: string, other: string): Chat {
  const chats = chatsOf(school)
  const key = pair(one, other)
  const chat = chats.get(key) ?? newPair(one, other)
  chats.set(key, chat)
  return chat
}

export function membersOf({ classMembers, people, states, id: groupId }: Chat): Member[] {
  const known = classMembers?.() ?? []
  const others = [...people].filter((userId) => !known.some((member) => member.userId === userId))
  return [
    ...known,
    ...others.map((userId) => ({ userId, userName: '', photo: '', type: 'STUDENT' as const })),
  ].map((member) => ({
    ...member,
    statesQuiet: flag(false),
    statesClose: flag(false),
    groupId,
    ...states.get(member.userId),
  }))
}

export const memberIn = (chat: Chat, userId: string) =>
  membersOf(chat).find((member) => member.userId === userId)

/** Toggles a setting of a member. */
export function switchState(chat: Chat, member: Member, state: 'statesQuiet' | 'statesClose'): void {
  const { userId } = member
  chat.states.set(userId, { ...chat.states.get(userId), [state]: flag(!isYes(member[state])) })
}

/** The reason why a learner may not write here, if there is one. */
export function refusalIn(school: School, chat: Chat, userId: string): string | undefined {
  if (chat.type === 'GROUP') {
    const member = memberIn(chat, userId)
    if (member?.type !== 'STUDENT') return
    if (chat.isQuiet) return '班级群已开启全体禁言'
    return isYes(member.statesQuiet) ? '你已被禁言，请联系班主任' : undefined
  }
  const isClosed = [...chatsOf(school).values()].some(
    (group) =>
      [...chat.people].every((one) => isIn(group, one)) && isYes(memberIn(group, userId)?.statesClose),
  )
  return isClosed ? '学服已关闭，请联系班主任' : undefined
}

export const isIn = (chat: Chat, userId: string) =>
  chat.people.has(userId) || !!chat.classMembers?.().some((member) => member.userId === userId)

/** A user's chats with messages, latest first. */
export const chatsWith = (school: School, userId: string) =>
  [...chatsOf(school).values()]
    .filter((chat) => chat.messages.length && isIn(chat, userId))
    .sort((a, b) => b.messages.at(-1)!.sendTime.localeCompare(a.messages.at(-1)!.sendTime))

export const unreadBy = ({ messages, seen }: Chat, userId: string) =>
  messages.slice(seen.get(userId) ?? 0).filter(({ from }) => from !== userId).length

/** Adds a message. Its sender has then seen all messages of the chat. */
export function add(chat: Chat, message: ChatMessage): ChatMessage {
  chat.messages.push(message)
  chat.seen.set(message.from, chat.messages.length)
  return message
}

export const addRecord = (
  chat: Chat,
  from: string,
  record: { contentType: ContentType; content: string },
  sendTime = now(),
) =>
  add(chat, {
    id: id(`message${chat.id || [...chat.people].join()}`, chat.messages.length + 1),
    from,
    sendTime,
    record: { contentType: record.contentType, body: bodyOf(record) },
  })

/** Adds a message that a phone sends to others directly. */
export const addDirect = (chat: Chat, from: string, payload: ImPayload) =>
  add(chat, {
    id: id(`message${chat.id || [...chat.people].join()}`, chat.messages.length + 1),
    from,
    sendTime: now(),
    direct: { type: payload.text ? 'TIMTextElem' : 'TIMCustomElem', payload },
  })

/** A picture's content is its address or a JSON record, a card's content is JSON. */
export function bodyOf({ contentType, content }: { contentType: ContentType; content: string }): Body {
  if (contentType === 'TEXT') return { MsgType: 'TIMTextElem', MsgContent: { Text: content } }
  const fields = content.startsWith('{')
    ? (JSON.parse(content) as { type?: string })
    : { type: 'IMG', imgUrl: content }
  const Data = contentType === 'IMG' ? 'IMG' : fields.type
  return { MsgType: 'TIMCustomElem', MsgContent: { Data, Ext: JSON.stringify(fields) } }
}
