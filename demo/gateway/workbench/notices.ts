/** Notices to the groups, and who has opened them. */
import dayjs from 'dayjs'
import { hash } from '../../lib/hash'
import { kept } from '../../lib/state'
import type { Lesson } from '../../school/classes'
import { id } from '../../school/ids'
import type { User } from '../../school/people'
import type { School } from '../../school/school'
import { now, shown, stateOfSlot } from '../../school/time'
import { type Group, idOf } from './groups'

interface Notice {
  id: string
  groupId: string
  lesson?: Lesson
  sendTime: string
  /** when the user has opened it, if at all */
  readBy: (user: User) => string | undefined
}

/**
 * Sent notices carry the map itself, so that readNotice can add to it. Readers of a plain Notice
 * only see readBy.
 */
interface SentNotice extends Notice {
  readers: Map<string, string>
}

/**
 * A Map keeps the order of insertion, which noticesIn reverses to put the newest first.
 */
const sent = kept((_school: School) => new Map<string, SentNotice>())

export function newNotice(school: School, groupId: string, lesson?: Lesson): string {
  const notices = sent(school)
  const readers = new Map<string, string>()
  // Counting on from the size gives a fresh id only as long as notices are never removed from the
  // map.
  const noticeId = id('notice', notices.size + 1)
  // Looks into the live map at each call, so an opening noted later shows up without changing the
  // notice.
  const readBy = (user: User) => readers.get(user.id)
  notices.set(noticeId, { id: noticeId, groupId, lesson, sendTime: shown(now()), readers, readBy })
  return noticeId
}

export function readNotice(school: School, user: User, noticeId = ''): void {
  const readers = sent(school).get(noticeId)?.readers
  // Only the first opening counts, and later ones leave its time alone. Ids that were never sent
  // are ignored.
  if (readers && !readers.has(user.id)) readers.set(user.id, shown(now()))
}

/** The announcement of a past lesson, two hours before it began. Three out of four learners have opened it. */
function earlier(group: Group, lesson: Lesson): Notice {
  const sendTime = dayjs(lesson.slot().startTime).subtract(2, 'hour')
  const readBy = (user: User) => {
    // Hashing the lesson and the user gives the same result at every call. For a lesson at 20:00
    // the notice went out at 18:00: a value of 44 means opened at 18:45, and from 90 up it means
    // not opened.
    const after = hash(`notice${lesson.id}${user.id}`, 120)
    return after < 90 ? sendTime.add(after + 1, 'minute').format('YYYY-MM-DD HH:mm') : undefined
  }
  return {
    id: lesson.id,
    groupId: idOf(group),
    lesson,
    sendTime: sendTime.format('YYYY-MM-DD HH:mm'),
    readBy,
  }
}

/**
 * Newest first. filter has already made a new array, so sorting in place leaves the courses' own
 * lessons as they were.
 */
export const lessonsBegun = ({ subject }: Group): Lesson[] =>
  subject.courses
    .flatMap(({ lessons }) => lessons)
    .filter((lesson) => stateOfSlot(lesson.slot()) > 0)
    .sort((a, b) => b.slot().startTime.localeCompare(a.slot().startTime))

/** Notices of a group, newest first. */
export const noticesIn = (school: School, group: Group): Notice[] => [
  ...[...sent(school).values()].filter(({ groupId }) => groupId === idOf(group)).toReversed(),
  ...lessonsBegun(group).map((lesson) => earlier(group, lesson)),
]
