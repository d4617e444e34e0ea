/*
 * Rebuilds a scripted chat between a learner and the consultant, who is the first teacher of the
 * learner's organisation. Conversation ids aren't looked up anywhere: the code hashes teacher and
 * learner again and compares the result with the id it was given. On a match, the script becomes
 * stored messages, with sender details filled in from the two people.
 */
import { createHash } from 'node:crypto'
import type { StoredChatMessage } from '../../../src/kernel_module/api/paths'
import { CHAT_TYPE } from '../../../src/kernel_module/common/baseInfo'
import { id } from '../ids'
import { orgOf } from '../school'
import type { User } from '../people'
import { teachersOf } from '../teachers'
import { moment, shown } from '../time'
import { picture } from '../../static/pictures'

/** The same as in demo/settings.env. */
const SALT = '{demo-salt-1}'

/**
 * A hash can't be turned back into its two ids, so `consultationOf` has to try each teacher.
 * Changing the order of the parts or the salt changes every conversation id.
 */
const nameOf = (teacherId: string, user: User) =>
  createHash('md5')
    .update(teacherId + user.id + SALT)
    .digest('hex')

const photo = JSON.stringify({ url: picture('article', '复习地图'), w: 480, h: 360 })

/**
 * `voice('谢谢老师', 4)` gives a file name ending in `-4s.mp3` and the duration `4"`. The text is
 * encoded because it becomes part of a path.
 */
const voice = (text: string, seconds: number) =>
  JSON.stringify({
    url: `/cdn/data/voice/${encodeURIComponent(text)}-${seconds}s.mp3`,
    duration: `${seconds}"`,
  })

/** The conversation. The consultant begins. */
const talk: [by: 'consultant' | 'learner', text: string, kind?: number][] = [
  ['consultant', '你好，我是你的学习顾问。最近在准备哪一门考试？'],
  ['learner', '护士资格，第二次考了。上次实践能力差了 11 分。'],
  ['consultant', '差得不多，说明基础是有的。你现在一天能学多久？'],
  ['learner', '下夜班那天只有一个小时，休息日能有三个小时。'],
  ['consultant', '够用。我给你画了一张复习地图，先抓高频，再补短板。'],
  ['consultant', photo, CHAT_TYPE.IMAGE],
  ['consultant', voice('复习地图怎么用', 12), CHAT_TYPE.AUDIO],
  ['learner', '太清楚了！我打印出来贴在柜门上。'],
  ['learner', voice('谢谢老师', 4), CHAT_TYPE.AUDIO],
  ['consultant', '好，周日晚上我来问你第一周的进度。早点睡。'],
]

/** The messages between a learner and a consultant. `undefined` if the conversation isn't one of this learner's. */
export function consultationOf(user: User, conversationId: string): StoredChatMessage[] | undefined {
  const [consultant, ...others] = teachersOf(orgOf(user))
  // A chat with another teacher is this learner's too, but has no messages yet, hence an empty
  // list and not `undefined`.
  if (others.some((teacher) => nameOf(teacher.id, user) === conversationId)) return []
  if (nameOf(consultant.id, user) !== conversationId) return undefined
  // The index is the last digit of the minute, so ten lines run from 20:10 to 20:19. An eleventh
  // would give 20:110.
  return talk.map(([by, messBody, sysType], at) => {
    const isOwn = by === 'learner'
    return {
      id: id(`advice${user.id}`, at + 1),
      sysType: sysType ?? (isOwn ? CHAT_TYPE.STUDENT_TEXT : CHAT_TYPE.TEACHER_TEXT),
      messBody,
      // Copies of learners' messages have the learner's `studentInfoId`, not their `id`.
      fromId: isOwn ? user.studentInfoId : consultant.id,
      fromName: isOwn ? user.nickName : consultant.name,
      fromPhoto: isOwn ? user.photo : consultant.photo,
      sendTime: shown(moment(-6, `20:1${at}`)),
    }
  })
}
