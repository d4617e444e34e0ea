/** What people write to each other: in class groups, in chats of two, and in the groups of lessons. */
import { flag, type Flag, isYes } from '../../src/kernel_module/utils/util/flag'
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
  /** As phones send it to each other. Of this the gateway knows nothing. */
  direct?: { type: string; payload: { text?: string; data?: string; extension?: string } }
  /** As the gateway sends it and keeps it in its history. */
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
  /** Of a group; a chat of two has none. */
  id: string
  name: string
  messages: ChatMessage[]
  /** Who came by themselves: the two of a chat, whoever joined a lesson. */
  people: Set<string>
  /** The teachers and learners of a class group. */
  classMembers?: () => Omit<Member, 'statesQuiet' | 'statesClose' | 'groupId'>[]
  /** How many messages somebody has seen. */
  seen: Map<string, number>
  /** What the staff has switched for a member. */
  states: Map<string, Partial<Pick<Member, 'statesQuiet' | 'statesClose'>>>
  /** Nobody but the staff may write. */
  isQuiet?: boolean
}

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

/** The one who watches over the learning; the head teacher is somebody else. */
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
  // In every class somebody is muted and somebody is served no longer.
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

/** By the id of a group, or by the two ids of a chat of two. */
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

/** Turns what is stored for a member the other way round. */
export function switchState(chat: Chat, member: Member, state: 'statesQuiet' | 'statesClose'): void {
  const { userId } = member
  chat.states.set(userId, { ...chat.states.get(userId), [state]: flag(!isYes(member[state])) })
}

/** Why a learner's text is not taken, if it is not. */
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

/** The chats of somebody in which something was written, the newest first. */
export const chatsWith = (school: School, userId: string) =>
  [...chatsOf(school).values()]
    .filter((chat) => chat.messages.length && isIn(chat, userId))
    .sort((a, b) => b.messages.at(-1)!.sendTime.localeCompare(a.messages.at(-1)!.sendTime))

export const unreadBy = ({ messages, seen }: Chat, userId: string) =>
  messages.slice(seen.get(userId) ?? 0).filter(({ from }) => from !== userId).length

/** Whoever writes has read what stands above. */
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

/** From phone to phone. */
export const addDirect = (chat: Chat, from: string, said: object) =>
  add(chat, {
    id: id(`message${chat.id || [...chat.people].join()}`, chat.messages.length + 1),
    from,
    sendTime: now(),
    direct: { type: 'TIMTextElem', payload: { text: JSON.stringify(said) } },
  })

/** A picture comes as its bare address or as a record, a card as the JSON text of its fields. */
export function bodyOf({ contentType, content }: { contentType: ContentType; content: string }): Body {
  if (contentType === 'TEXT') return { MsgType: 'TIMTextElem', MsgContent: { Text: content } }
  const fields = content.startsWith('{')
    ? (JSON.parse(content) as { type?: string })
    : { type: 'IMG', imgUrl: content }
  const Data = contentType === 'IMG' ? 'IMG' : fields.type
  return { MsgType: 'TIMCustomElem', MsgContent: { Data, Ext: JSON.stringify(fields) } }
}
