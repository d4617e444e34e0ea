/** What the teacher shows the class in a live lesson, and the learners' answers. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import type { StompTabMessage } from '../../src/kernel_module/websocket/store'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { type Lesson, studyOf } from './classes'
import { documentOf, livePaper } from './exams/papers'
import { hasPast, isKnownAccount, type User } from './people'
import { peopleOf, type School } from './school'
import { stateOfSlot } from './time'

export const TABS = { video: 1, quiz: 2, ranking: 3, analysis: 4 } as const

/** The round's length in seconds, and what is shown until when. */
const ROUND = 300
const phases: readonly [until: number, type: number][] = [
  [120, TABS.quiz],
  [165, TABS.ranking],
  [210, TABS.analysis],
  [ROUND, TABS.video],
]
const TEST_MINUTES = 2
const ROWS = 10
/** How many percent of the class answer correctly. */
const RIGHT = 58.4

const seconds = () => Math.floor(Date.now() / 1000)

interface Result {
  rightNum: number
  quesNum: number
  rightPercent: number
  useTime: number
}
/** Results by quiz id and user id. */
const resultsOf = kept((_school: School) => new Map<string, Map<string, Result>>())

/** The id contains the time at which the quiz started. */
export const quizId = (lesson: Lesson, at = seconds()) => `quiz-${lesson.id}-${at}`
const pushedAt = (examId = '') => Number(examId.split('-').at(-1)) || 0

export const quizDocument = (examId: string) =>
  documentOf(livePaper(examId), { id: examId, type: '2', knowId: '', knowName: '', testTime: TEST_MINUTES })

/** The lesson and its learners. */
export function classOf(school: School, lessonId: string) {
  for (const org of school.orgs) {
    const lesson = studyOf(org).lessons.get(lessonId)
    if (!lesson) continue
    const plan = studyOf(org).plans.find((one) => one.id === lesson.course.planId)
    return { org, lesson, learners: [...(plan?.members ?? [])] }
  }
  return undefined
}

/** If a class has fewer learners, others from the school write. Otherwise the chat would look like a monologue. */
const FEWEST = 5

/** Learners who write in a lesson's chat by themselves. Leaves out the accounts for trying out the app. */
export function talkersIn(school: School, lessonId: string): User[] {
  const group = classOf(school, lessonId)
  if (!group) return []
  const others = (people: User[]) =>
    people.filter((one) => hasPast(one) && !one.teacher && !isKnownAccount(one))
  const classmates = others(group.learners)
  return classmates.length < FEWEST ? others(peopleOf(group.org)) : classmates
}

export const lessonOfSchool = (school: School, lessonId = ''): Lesson | undefined =>
  classOf(school, lessonId)?.lesson

export function keepResult(school: School, examId: string, user: User, result: Result): boolean {
  const all = resultsOf(school)
  const results = all.get(examId) ?? new Map<string, Result>()
  all.set(examId, results)
  const isFirst = !results.has(user.id)
  if (isFirst) results.set(user.id, result)
  return isFirst
}

function ranking(school: School, lesson: Lesson, examId: string, user: User): StompTabMessage {
  const members = classOf(school, lesson.id)?.learners ?? []
  const handedIn = resultsOf(school).get(examId)
  const rows = members
    .filter(({ id }) => id !== user.id || handedIn?.has(id))
    .map(({ id, stuName, nickName }) => ({
      stuId: id,
      stuName: stuName || nickName,
      rightPercent: 25 * (1 + hash(examId + id, 4)),
      useTime: 25 + hash(id + examId, 90),
      ...handedIn?.get(id),
    }))
    .sort((a, b) => b.rightPercent - a.rightPercent || a.useTime - b.useTime)
  const average = (of: (row: (typeof rows)[number]) => number) =>
    rows.length ? rows.reduce((sum, row) => sum + of(row), 0) / rows.length : 0
  const place = rows.findIndex(({ stuId }) => stuId === user.id)
  return {
    rankList: rows.slice(0, ROWS),
    selfRank: place < 0 ? undefined : { ...rows[place], rank: place + 1 },
    avgUseTime: Math.round(average(({ useTime }) => useTime)),
    avgRightPercent: average(({ rightPercent }) => rightPercent),
    finishNum: rows.length,
  }
}

export interface ShownTab {
  type: number
  examId: string
  /** fields that a test has set */
  given?: StompTabMessage
}

/** The content of a tab for one learner, as the WebSocket sends it. */
export function tabBody(
  school: School,
  lesson: Lesson,
  { type, examId, given }: ShownTab,
  user: User,
): StompTabMessage {
  if (type === TABS.ranking) return { ...ranking(school, lesson, examId, user), ...given }
  if (type !== TABS.quiz && type !== TABS.analysis) return {}
  const exam = { examId, examUrl: `/cdn/data/quiz/${examId}.o`, currentQuestionId: '1' }
  if (type === TABS.quiz)
    return { ...exam, examPushPassTime: Math.max(0, seconds() - pushedAt(examId)), ...given }
  const right = String(quizDocument(examId).list?.[0].answerOption)
  const rates = [12.5, 20.8, 8.3]
  const answerSelect = Object.fromEntries(
    [...'ABCD'].map((letter) => [letter, letter === right ? RIGHT : rates.pop()!]),
  )
  return { ...exam, openAnalysis: flag(true), answerSelect, questionRightPercent: RIGHT, ...given }
}

/** Depends on the time only, so that everybody sees the same. */
function roundTab(lesson: Lesson): ShownTab | undefined {
  if (stateOfSlot(lesson.slot()) !== 1) return undefined
  const now = seconds()
  const began = now - (now % ROUND)
  const [, type] = phases.find(([until]) => now - began < until)!
  return { type, examId: quizId(lesson, began) }
}

/** Tabs that a test has shown. They stay until a reset. */
export const shownByHand = kept((_school: School) => new Map<string, ShownTab>())

export const shownTab = (school: School, lesson: Lesson): ShownTab | undefined =>
  shownByHand(school).get(lesson.id) ?? (school.hasRounds ? roundTab(lesson) : undefined)

export const quizResultOf = (school: School, examId: string, user: User) =>
  resultsOf(school).get(examId)?.get(user.id)
