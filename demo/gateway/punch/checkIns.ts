import type { PunchAnswerRecord } from '../../../src/kernel_module/api/paths'
import { flag, isYes } from '../../../src/kernel_module/utils/util/flag'
import { hash } from '../../lib/hash'
import { kept } from '../../lib/state'
import { recordOf } from '../../school/exams'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { formerLearnersOf, personNamed } from '../../school/school'
import { now, today } from '../../school/time'
import { quizOf } from './quizzes'
import { type Task, type Theme, themesOf } from './themes'

/** A user's answers to one day's questions. */
export interface CheckIn {
  id: string
  by: User
  task: Task
  answers: PunchAnswerRecord[]
  /** duration in seconds */
  times: number
  createTime: string
  likedBy: Set<User>
  comments: { by: User; content: string }[]
  /** The user whose link led here. */
  sharerId?: string
}

/** How many days a task stays open, including its own day. */
const OPEN_DAYS = 3

export const isOverDue = ({ day }: Task) => (Date.parse(today()) - Date.parse(day)) / 86_400_000 >= OPEN_DAYS

/** Made-up answers for past check-ins, mostly correct. */
const answersOf = (by: User, task: Task): PunchAnswerRecord[] =>
  quizOf(task).questions.map((question, at) => {
    const isRight = hash(`${by.id}${task.id}${at}`, 10) > 1
    const { content, score } = question
    return { ...recordOf(question, isRight), content, score, isRight: flag(isRight) }
  })

/** Past check-ins. The school's first learner takes part in three themes and has finished others. */
function pastOf(org: Org): CheckIn[] {
  const learners = formerLearnersOf(org)
  const [keen] = learners
  const themes = themesOf(org)
  const keeps = (by: User, task: Task) => {
    const place = themes.indexOf(task.theme)
    if (by !== keen) return task.day === today() ? place < 2 : hash(`${by.id}${task.id}`, 10) < 4
    const isKept = place < 3 || task.theme.endDay < today()
    return isKept && task.day < today() && hash(task.id, 8) > 0
  }
  return themes
    .flatMap(({ tasks }) => tasks)
    .filter(({ day }) => day <= today())
    .flatMap((task) => learners.filter((by) => keeps(by, task)).map((by) => ({ by, task })))
    .map(({ by, task }, at) => ({
      id: id(`checkIn${org.ocode}`, at + 1),
      by,
      task,
      answers: answersOf(by, task),
      times: 40 + hash(`${by.id}${task.id}`, 260),
      // Before 9 in the morning, some of these times are still to come.
      createTime: [`${task.day} 0${6 + (at % 3)}:${10 + (at % 49)}:00`, now()].sort()[0],
      likedBy: new Set(
        learners
          // The first learner has yet to like those of today.
          .filter((one) => one !== by && (one !== keen || task.day < today()))
          .filter((one) => hash(`${one.id}${by.id}${task.day}`, 14) === 0),
      ),
      comments: [],
      sharerId: hash(by.id, 5) === 0 ? personNamed(org, learners[hash(by.id, 4)].stuName).id : undefined,
    }))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
}

/** All check-ins of a school, newest first. */
export const checkInsIn = kept((org: Org): CheckIn[] => pastOf(org))

export const checkInOf = (org: Org, by: User, task: Task) =>
  checkInsIn(org).find((one) => one.by === by && one.task === task)

export const daysOf = (org: Org, by: User, theme: Theme) =>
  checkInsIn(org).filter((one) => one.by === by && one.task.theme === theme)

export const scoreOf = ({ answers }: CheckIn) =>
  answers.reduce((sum, { isRight, score }) => sum + (isYes(isRight) ? Number(score) : 0), 0)

export function checkIn(org: Org, fields: Pick<CheckIn, 'by' | 'task' | 'answers' | 'times' | 'sharerId'>) {
  const made: CheckIn = {
    ...fields,
    id: id(`checkIn${org.ocode}`, checkInsIn(org).length + 1),
    createTime: now(),
    likedBy: new Set(),
    comments: [],
  }
  checkInsIn(org).unshift(made)
  return made
}

/** After this many days, the user gets a certificate. */
const MILESTONES = [21, 7, 3]

export interface Achievement {
  id: string
  name: string
  theme: Theme
  dayNum: number
  endTime: string
}

export const achievementsOf = (org: Org, by: User): Achievement[] =>
  themesOf(org).flatMap((theme) => {
    const mine = daysOf(org, by, theme).toReversed()
    return MILESTONES.filter((days) => mine.length >= days).map((dayNum) => ({
      id: id(`achievement${theme.id}`, dayNum),
      name: `${theme.name} · 坚持 ${dayNum} 天`,
      theme,
      dayNum,
      endTime: mine[dayNum - 1].createTime,
    }))
  })
