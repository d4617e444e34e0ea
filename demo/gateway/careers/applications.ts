import type { Expectation } from '../../../src/kernel_module/api/paths'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { User } from '../../school/people'
import { orgOf } from '../../school/school'
import { moment, fromNow, now } from '../../school/time'
import { type Job, jobsOf, pastJobsOf } from './jobs'

/** Codes of the dictionary "stationProgress". */
const FILED = 3045
const TESTED = 3046
const RECOMMENDED = 3047
const ACCEPTED = 3048
const REFUSED = 3049
const HIRED = 3050

export interface Application {
  id: string
  job: Job
  since: string
  /** The application's steps, each with its start time. The current one is the last that has begun. */
  steps: { code: number; from: string }[]
}

const past: [name: string, code: number, days: number][] = [
  ['体检中心导检护士', FILED, 1],
  ['手术室护士', TESTED, 2],
  ['口腔护士', RECOMMENDED, 5],
  ['社区护理专员', ACCEPTED, 12],
  ['急诊科护士', REFUSED, 40],
  ['疫苗接种护士', HIRED, 75],
]
/** The only user with past applications. */
const EXPERIENCED = '林知夏'

/** A user's applications, latest first. */
export const applicationsOf = kept((user: User): Application[] => {
  if (user.stuName !== EXPERIENCED) return []
  const org = orgOf(user)
  return past.flatMap(([name, code, days], at) => {
    const job = [...jobsOf(org), ...pastJobsOf(org)].find(({ jobName }) => jobName === name)
    if (!job) return []
    const since = moment(-days, '10:24')
    return { id: id(`application${user.id}`, at + 1), job, since, steps: [{ code, from: since }] }
  })
})

export const applicationFor = (user: User, job: Job) =>
  applicationsOf(user).find((application) => application.job === job)

export const progressOf = ({ steps }: Application): number =>
  steps.findLast(({ from }) => from <= now())!.code

/** Whether the application has got to this step. Nobody is both accepted and refused. */
export function hasReached(application: Application, code: number): boolean {
  const progress = progressOf(application)
  const skipped = progress === REFUSED ? ACCEPTED : REFUSED
  return code === progress || (code < progress && code !== skipped)
}

/** The school first recommends the learner, then the company accepts. */
const recommendation = (minutes: number) => [
  { code: RECOMMENDED, from: fromNow(minutes) },
  { code: ACCEPTED, from: fromNow(minutes + 30) },
]

/** Applies for a job. Returns the existing application if there is one. */
export function apply(user: User, job: Job): Application {
  const known = applicationFor(user, job)
  if (known) return known
  const since = now()
  const steps = job.hasTest
    ? [{ code: TESTED, from: since }]
    : [{ code: FILED, from: since }, ...recommendation(10)]
  const all = applicationsOf(user)
  const application = { id: id(`application${user.id}`, all.length + 1), job, since, steps }
  all.unshift(application)
  return application
}

/** Whether the user still has to take the job's test. */
export const hasOpenTest = (user: User, job: Job): boolean =>
  !!job.hasTest && (applicationFor(user, job)?.steps ?? []).every(({ code }) => code === TESTED)

/** Continues the application after the test. */
export function passOn(user: User, job: Job): void {
  if (hasOpenTest(user, job)) apply(user, job).steps.push(...recommendation(0))
}

/** The job that the user is looking for. Without an id, the user hasn't filled in the form yet. */
export const expectationOf = kept((user: User): Expectation => {
  if (user.stuName !== EXPERIENCED) return {}
  return {
    id: id(`expectation${user.id}`, 1),
    city: '杭州市',
    stationTag: [postNamed('病房护士'), postNamed('社区护士')],
  }
})

const posts: Record<string, string[]> = {
  1: ['病房护士', '手术室护士', '社区护士', '口腔护士', '导检护士', '执业药师', '审方药师', '急救讲师'],
  2: ['养老护理员', '母婴护理师', '康复治疗师', '健康管理师', '公共营养师', '心理咨询师'],
  3: ['小学语文教师', '小学数学教师', '初中英语教师', '校医', '特教老师'],
  4: ['托育教师', '保育师', '幼儿园老师'],
  // This kind has no label in the dictionary.
  99: ['其他'],
}

/** Job titles to choose from, by codes of the dictionary "tagType". */
export const postGroups = Object.entries(posts).map(([tagType, names]) => ({
  tagType,
  stationList: names.map((tagName, at) => ({ id: id(`post${tagType}`, at + 1), tagName })),
}))

const postNamed = (name: string) =>
  postGroups.flatMap(({ stationList }) => stationList).find(({ tagName }) => tagName === name)!
