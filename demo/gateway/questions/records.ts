/** Questions to the teachers in the form that the app expects. */
import dayjs from 'dayjs'
import type { StudentQuestion, StudentQuestionSource } from '../../../src/kernel_module/api/paths'
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { kept } from '../../lib/state'
import { subjectNamed, type QuestionSubject } from '../../school/boards'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { personNamed } from '../../school/school'
import { now, shown } from '../../school/time'
import { type QuestionSeed, type ReplySeed, seeds } from './seeds'

interface Reply {
  id: string
  /** The reply is visible from then on. */
  at: string
  text: string
  sources: StudentQuestionSource[]
  seconds?: number
}

/**
 * Shares the fields of a reply, but its time is only displayed: the visibility check applies to
 * replies alone.
 */
export interface Question extends Reply {
  by?: User
  subject?: QuestionSubject
  /**
   * Includes replies whose time has not come yet. Readers must go through repliesNow to leave
   * those out.
   */
  replies: Reply[]
  watched: number
  /**
   * The starting number of likes, which stays fixed. Likes given in the demo are in likedBy and
   * are added when a record is made.
   */
  liked: number
  likedBy: Set<User>
  collectedBy: Set<User>
}

const video = '/cdn/data/video/lesson.mp4'

/**
 * Returns a single kind of source: a video wins over a voice recording, and that over photos.
 * Without any of them the list is empty.
 */
function sourcesOf({
  photos = [],
  voice,
  hasVideo,
}: ReplySeed & { hasVideo?: boolean }): StudentQuestionSource[] {
  if (hasVideo) return [{ sourceType: 'video', sourceUrl: video, checkActivityLiveVOList: [{ url: video }] }]
  if (voice)
    return [{ sourceType: 'audio', sourceUrl: `/cdn/data/audio/${encodeURIComponent(voice[0])}.mp3` }]
  return photos.map((sourceUrl) => ({ sourceType: 'photo', sourceUrl }))
}

/**
 * This list is the live state of the demo: views, likes, saves and new questions are written
 * straight into it, so callers have to share one array per school.
 */
export const questionsOf = kept((org: Org): Question[] => {
  // Questions pass through here too. The parameter type doesn't mention hasVideo, but the property
  // is still on the object, so sourcesOf finds it.
  const reply = (seed: ReplySeed, replyId: string): Reply => ({
    id: replyId,
    at: seed.at,
    text: seed.text,
    sources: sourcesOf(seed),
    seconds: seed.voice?.[1],
  })
  const question = (seed: QuestionSeed, at: number): Question => ({
    ...reply(seed, id(`question${org.ocode}`, at + 1)),
    by: seed.by ? personNamed(org, seed.by) : undefined,
    subject: subjectNamed(org, seed.subject),
    replies: (seed.replies ?? []).map((one, count) => reply(one, id(`reply${org.ocode}${at}`, count + 1))),
    watched: seed.watched,
    liked: seed.liked,
    likedBy: new Set(),
    collectedBy: new Set(seed.collectedBy?.map((name) => personNamed(org, name))),
  })
  // There is no fallback for an unknown code, so a school without questions still needs an empty
  // list in the seeds.
  return seeds[org.ocode].map(question)
})

/** The replies that are visible by now. */
const repliesNow = ({ replies }: Question) => replies.filter(({ at }) => at <= now())
/**
 * The answer changes with time alone, once a reply's moment has passed. Times are compared as
 * text, which needs the year-first, fixed-width form that nextReply writes.
 */
export const isAnswered = (question: Question) => repliesNow(question).length > 0

/**
 * The result depends on the reader, whose own like and save set the two flags. A question that
 * starts with 35 likes and gets one in the demo reports 36.
 */
export const questionRecord = (question: Question, reader: User): StudentQuestion => {
  const { by, likedBy, collectedBy } = question
  return {
    id: question.id,
    stuId: by?.id ?? '',
    stuName: by?.stuName,
    stuPhoto: by?.photo,
    createTime: shown(question.at),
    comment: question.text,
    duration: question.seconds?.toString(),
    sourceVoList: question.sources,
    watchNum: question.watched,
    zanNum: question.liked + likedBy.size,
    zanFlag: flag(likedBy.has(reader)),
    collectNum: collectedBy.size,
    collectFlag: flag(collectedBy.has(reader)),
    commentVoList: repliesNow(question).map((reply) => ({
      id: reply.id,
      comment: reply.text,
      createTime: reply.at,
      duration: reply.seconds?.toString(),
      studentQuestionCommentSourceList: reply.sources,
    })),
  }
}

/**
 * In seconds.
 */
const ANSWERED_AFTER = 10

/** Creates a teacher's reply that appears a little later. */
function nextReply(question: Pick<Question, 'id' | 'subject' | 'replies'>): Reply {
  const subject = question.subject?.subjectName ?? '这一课'
  const texts = [
    `收到。这个问题在${subject}里常有人问：先把题目里的条件逐条列出来，再对照讲义里的步骤，卡住的那一步就是考点。我把例题放进下节课，一起讲。`,
    `这次问得更准了。就按你说的思路往下走一步，把结果写在${subject}的错题本上，上课时我来看。`,
  ]
  // Counts replies that are still hidden as well. The number sets both the id and the text: with
  // none so far the first text is used, with one or more the second.
  const count = question.replies.length
  return {
    id: id(`reply${question.id}`, count + 1),
    at: dayjs(now()).add(ANSWERED_AFTER, 'second').format('YYYY-MM-DD HH:mm:ss'),
    text: texts[Math.min(count, texts.length - 1)],
    sources: [],
  }
}

export interface Asked {
  by: User
  /** HTML */
  text: string
  subject?: QuestionSubject
  photos: string[]
}

/**
 * The new id is the list's length plus one, which stays unique as long as questions are never
 * removed.
 */
export function ask(org: Org, { by, text, subject, photos }: Asked): Question {
  const questions = questionsOf(org)
  const question: Question = {
    id: id(`question${org.ocode}`, questions.length + 1),
    by,
    at: now(),
    text,
    subject,
    sources: sourcesOf({ at: '', text, photos }),
    replies: [],
    watched: 0,
    liked: 0,
    likedBy: new Set(),
    collectedBy: new Set(),
  }
  // Needs the finished question, since the reply's id, subject and number are taken from it.
  question.replies.push(nextReply(question))
  // Goes to the front because the list runs from newest to oldest.
  questions.unshift(question)
  return question
}

export function askOn(question: Question, text: string): void {
  // The follow-up joins the question's own text, so searches find it too. The question keeps its
  // time and its place in the list.
  question.text += `<p>追问：${text}</p>`
  question.replies.push(nextReply(question))
}
