/*
 * Answers the app's chat requests: sending, reading and taking back messages, listing members, and
 * telling which tab a live lesson shows. Message handlers first resolve the request to a chat, by
 * group id or by the two people in it, and pass it to send or pageOf. Writing goes through the
 * school's room, while reading uses the chat's own list of messages.
 */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged } from '../lib/gateway'
import { isForbidden, roomOf, signatureOf } from '../live/room'
import { liveSocketOf } from '../live/stomp'
import { lessonOfSchool, quizResultOf, shownTab, tabBody } from '../school/liveLesson'
import {
  type Chat,
  chatOfTwo,
  type ChatMessage,
  type ContentType,
  groupNamed,
  membersOf,
  refusalIn,
} from '../school/chats'

const APP_ID = 10001
const PAGE = 20

/**
 * The text is checked before the chat's own reasons to refuse, so a forbidden text gets code 80001
 * even where the user couldn't write anyway. The result is the new message's id.
 */
function send(call: Call, chat: Chat) {
  const { content = '', contentType = 'TEXT' } = call.body
  if (isForbidden(content)) return call.fail(80001, '消息不安全,请重新填写')
  const refusal = refusalIn(call.school, chat, call.user.id)
  if (refusal) return call.fail(0, refusal)
  return roomOf(call.school).write(chat, call.user.id, contentType as ContentType, content).id
}

const groupAsked = ({ school, body, query, fail }: Call) =>
  groupNamed(school, body.groupId ?? query.groupId) ?? fail(0, '群组不存在')

const sendToGroup = (call: Call) => send(call, groupAsked(call))

/**
 * A page of messages before `lastTime`. The next page ends before this page's first second, so this one includes all
 * messages of that second.
 */
function pageOf({ school }: Call, chat: Chat, messages: ChatMessage[], lastTime: string) {
  // Messages without a record are skipped, which is what allows record! below. Times are compared
  // as text, so their format must sort by time.
  const older = messages.filter(({ record, sendTime }) => record && (!lastTime || sendTime < lastTime))
  // Relies on messages being in order of time, oldest first. Of 45 older ones, at(-20) is the
  // 26th, so the page runs from there to the 45th, plus any earlier ones of the same second. With
  // fewer than 20 there is no such message and the page has them all.
  const first = older.at(-PAGE)?.sendTime ?? ''
  const members = new Map(membersOf(chat).map(({ userId, userName }) => [userId, userName]))
  const nameOf = (userId: string) => {
    const account = school.accounts.find(({ id }) => id === userId)
    // Uses || rather than ??, so that an empty name also falls through to the next source.
    return members.get(userId) || account?.stuName || account?.nickName || ''
  }
  return older
    .filter(({ sendTime }) => sendTime >= first)
    .map(({ id, from, sendTime, record, isRevoked }) => ({
      id,
      senderId: from,
      senderName: nameOf(from),
      sendTime,
      contentType: record!.contentType,
      content: JSON.stringify(record!.body),
      isRevoked: flag(!!isRevoked),
    }))
}

/** Filters a group's messages by sender. */
const sendersBy: Record<string, (call: Call, chat: Chat) => (userId: string) => boolean> = {
  MY:
    ({ user }) =>
    (userId) =>
      userId === user.id,
  // Counts every member whose type isn't STUDENT. The set is built once per request, before the
  // messages are filtered.
  TEACHER: (_call, chat) => {
    const teachers = new Set(
      membersOf(chat).flatMap(({ type, userId }) => (type === 'STUDENT' ? [] : userId)),
    )
    return (userId) => teachers.has(userId)
  },
}

export default gateway({
  timInfo: ({ user }) => ({ sdkAppId: APP_ID, userSig: signatureOf(user.id) }),

  groupMessageList: (call) => {
    const chat = groupAsked(call)
    // An absent or unknown type lets all senders through. Filtering comes before paging, so that a
    // page is filled with messages of the wanted senders.
    const isWanted = sendersBy[call.query.type]?.(call, chat) ?? (() => true)
    const messages = chat.messages.filter(({ from }) => isWanted(from))
    return pageOf(call, chat, messages, call.query.lastTime)
  },
  singleMessageList: (call) => {
    const { school, query } = call
    const chat = chatOfTwo(school, query.senderId, query.receiverId)
    return pageOf(call, chat, chat.messages, query.lastTime)
  },
  // The app also asks for the members of one-to-one chats.
  getTotalMemberList: ({ school, query }) => {
    const chat = groupNamed(school, query.groupId)
    return chat ? membersOf(chat) : []
  },

  getAllMemberList: (call) => {
    const members = membersOf(groupAsked(call))
    return paged(
      members.map((member) => ({ ...member, id: member.userId })),
      call.query,
    )
  },

  stuGroupSend: sendToGroup,
  teacherGroupSend: sendToGroup,
  stuC2CSend: (call) => send(call, chatOfTwo(call.school, call.user.id, call.body.teacherProxyId)),
  teacherC2CSend: (call) => send(call, chatOfTwo(call.school, call.user.id, call.body.stuId)),

  // The app adds the id to the path's last word without a slash.
  '/b/classes/messageSingle/:revocation': ({ school, user, params, fail }) =>
    roomOf(school).takeBack(user.id, params.revocation.replace(/^revocation/, '')) || fail(0, '消息不存在'),

  // A tab pushed over the socket wins and is returned as it is. Otherwise the tab comes from the
  // lesson, and finish tells whether this user already has a result for its quiz. With neither,
  // the answer is undefined.
  getScheduleSocketTab: ({ school, query, user }) => {
    const pushed = liveSocketOf(school).tabs.get(query.scheduleId)
    const lesson = lessonOfSchool(school, query.scheduleId)
    const shown = lesson && shownTab(school, lesson)
    if (pushed || !shown) return pushed
    const finish = flag(!!quizResultOf(school, shown.examId, user))
    return { type: shown.type, tabBody: { ...tabBody(school, lesson, shown, user) }, finish }
  },
})
