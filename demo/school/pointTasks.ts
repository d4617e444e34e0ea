/*
 * Offers tasks that earn points and pays for them when a deed is reported. Fixed tasks are joined
 * with rating tasks for lessons that are over, and both pointTasksFor and completeTask work on
 * this joined list. They share a set of deeds per user: completeTask adds to it, and pointTasksFor
 * reads it to mark tasks as done.
 */
import { $mRoutesConfig } from '../../src/kernel_module/common/routes'
import { pack } from '../../src/kernel_module/utils/util/record'
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { currentLessons, type Lesson } from './classes'
import { id } from './ids'
import type { Org } from './orgs'
import type { User } from './people'
import { givePoints } from './points'
import { stateOfSlot } from './time'

/** Actions in the app that complete a task. */
export type Deed = 'article' | 'form' | 'friend' | 'membership' | 'publicClass' | 'punch' | `lesson${string}`

/** Codes from the dictionary "pointKind". */
type Kind = '1' | '2' | 'recommend' | 'lessons'

interface PointTask {
  title: string
  how: string
  points: number
  kinds: Kind[]
  /** Without it, no action in the app completes the task. */
  deed?: Deed
  type: string
  /** The page that the task opens. */
  route?: string
}

const tasks: PointTask[] = [
  {
    title: '看看今天的好文',
    how: '打开成长频道的文章',
    points: 3,
    kinds: ['recommend', '1'],
    deed: 'article',
    type: '1104',
    route: $mRoutesConfig.JOB_INDEX,
  },
  {
    title: '听一节公开课',
    how: '进入课堂听讲',
    points: 10,
    kinds: ['recommend', '1'],
    deed: 'publicClass',
    type: '4001',
    route: $mRoutesConfig.PUBLICCLASS,
  },
  {
    title: '完成一次每日打卡',
    how: '答完当天的题目',
    points: 5,
    kinds: ['recommend', '1'],
    deed: 'punch',
    type: '4000',
    route: $mRoutesConfig.PUNCHLIST,
  },
  { title: '连续听课 30 天', how: '坚持一个月', points: 120, kinds: ['recommend', '1'], type: '4002' },
  {
    title: '填写一份问卷',
    how: '说说你的学习感受',
    points: 15,
    kinds: ['recommend', '2'],
    deed: 'form',
    type: '20010',
    route: $mRoutesConfig.FORMLIST,
  },
  {
    title: '邀请好友一起学',
    how: '好友通过你的分享购课',
    points: 50,
    kinds: ['recommend', '2'],
    deed: 'friend',
    type: '4003',
    route: $mRoutesConfig.DISTRIBUTIONLIST,
  },
  {
    title: '开通学习会员',
    how: '会员课程免费学',
    points: 100,
    kinds: ['recommend'],
    deed: 'membership',
    type: '4004',
    route: $mRoutesConfig.MEMBEROPEN,
  },
]

/**
 * The lesson's id in the deed makes each rating a task of its own, paid separately. The route
 * carries the packed record, so the page that it opens can take the lesson and class from the
 * address.
 */
function evaluationOf(lesson: Lesson): PointTask {
  const { id: scheduleId, name: scheduleName, activityId, course } = lesson
  const record = {
    scheduleId,
    scheduleName,
    activityId,
    scheduleType: '1',
    classesId: course.id,
    classesName: course.name,
    planclassesId: course.planId,
  }
  return {
    title: `评价：${scheduleName}`,
    how: `给${course.teacher.name}老师打分`,
    points: 5,
    kinds: ['lessons'],
    deed: `lesson${scheduleId}`,
    type: '4005',
    route: `${$mRoutesConfig.TIMEBCOURSE}?data=${pack(record)}`,
  }
}

/**
 * completeTask searches the same shortened list, so rating a lesson older than these gives no
 * points.
 */
const MOST_EVALUATIONS = 36

const isOver = (lesson: Lesson) => stateOfSlot(lesson.slot()) === 2

/** Users can rate lessons that are over, latest first. */
function evaluationsFor(user: User, org: Org): PointTask[] {
  // Filtering comes before the cut, so lessons still ahead don't use up places: of 50 lessons with
  // 40 over, the 36 latest of those 40 remain.
  const [latest, ...others] = currentLessons(user, org)
    .filter(isOver)
    .sort((a, b) => b.slot().startTime.localeCompare(a.slot().startTime))
    .slice(0, MOST_EVALUATIONS)
    .map(evaluationOf)
  // The latest lesson is also recommended; with three, the other two appear under "lessons" alone.
  // Without any, latest is undefined and the list is empty.
  return latest ? [{ ...latest, kinds: ['recommend', 'lessons'] }, ...others] : []
}

const doneBy = kept((_user: User) => new Set<Deed>())

const allFor = (user: User, org: Org) => [...evaluationsFor(user, org), ...tasks]

/** Open tasks come first. */
export function pointTasksFor(user: User, org: Org, kind: string) {
  const done = doneBy(user)
  // The deed is replaced by isDone, which stays false for a task without a deed. The sort is
  // stable, so open tasks keep the order of allFor, ratings first. An unknown kind gives an empty
  // list.
  return allFor(user, org)
    .filter(({ kinds }) => (kinds as string[]).includes(kind))
    .map(({ deed, ...task }) => ({
      ...task,
      id: id('mission', hash(task.title, 900_000)),
      isDone: !!deed && done.has(deed),
    }))
    .sort((a, b) => Number(a.isDone) - Number(b.isDone))
}

/** Gives the points for a task, once per user. */
export function completeTask(user: User, org: Org, deed: Deed): void {
  const done = doneBy(user)
  const task = allFor(user, org).find((one) => one.deed === deed)
  if (!task || user.anonymous || done.has(deed)) return
  // Recorded before paying, so a second report of "form" stops at the check above: 15 points once,
  // not 30.
  done.add(deed)
  givePoints(user, task.points, task.title)
}
