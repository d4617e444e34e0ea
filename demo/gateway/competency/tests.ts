/** A user's test results for each job. */
import type { StationMatch, TestQuestion } from '../../../src/kernel_module/api/paths'
import { hash } from '../../lib/hash'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { User } from '../../school/people'
import type { Job } from '../careers/jobs'
import { advice, ANY_WORK, BEDSIDE, type Question, questionsOf, type Skill } from './questions'

interface Mark {
  skill: Skill
  part: string
  /** out of 100 */
  score: number
}

export interface Trial {
  id: string
  job: Job
  /** by test id. Repeating a test replaces its marks */
  marks: Map<string, Mark[]>
  /** ids of the interview's steps that the user has answered */
  answered: Set<string>
}

const trialsOf = kept((_user: User) => new Map<Job, Trial>())

export function trialOf(user: User, job: Job): Trial {
  const trials = trialsOf(user)
  const known = trials.get(job)
  if (known) return known
  const trial = {
    id: id(`trial${user.id}`, trials.size + 1),
    job,
    marks: new Map(),
    answered: new Set<string>(),
  }
  trials.set(job, trial)
  return trial
}

export const findTrial = (user: User, isIt: (trial: Trial) => unknown) =>
  [...trialsOf(user).values()].find(isIt)

export const testOf = ({ field }: Job) => (['nursing', 'care'].includes(field) ? BEDSIDE : ANY_WORK)

/** A question as it is handed in: `selected` marks the user's choice. */
export interface AnsweredQuestion extends TestQuestion {
  subList?: { optionContent: string; selected?: boolean }[]
}

/** Counts the options that are correctly ticked or correctly left empty. An unanswered question scores nothing. */
function scoreOf({ options, right }: Question, answer: AnsweredQuestion | undefined): number {
  const ticked = (answer?.subList ?? []).flatMap((option) => (option.selected ? option.optionContent : []))
  if (!ticked.length) return 0
  const agreed = options.filter((option) => ticked.includes(option) === right.includes(option))
  return right.length === 1
    ? ticked[0] === right[0]
      ? 100
      : 30
    : Math.round((100 * agreed.length) / options.length)
}

export function mark({ marks }: Trial, testId: string, answers: AnsweredQuestion[]): void {
  const questions = questionsOf[testId] ?? []
  marks.set(
    testId,
    questions.map((question) => ({
      skill: question.skill,
      part: question.part,
      score: scoreOf(
        question,
        answers.find(({ content }) => content === question.stem),
      ),
    })),
  )
}

const mean = (scores: number[]) => Math.round(scores.reduce((sum, score) => sum + score, 0) / scores.length)

const inOrder = Object.keys(advice).concat('学习能力') as Skill[]

/** Marks for users who haven't taken a test yet, as if from their teachers. */
const impression = ({ job }: Trial): Mark[] =>
  inOrder.map((skill) => ({ skill, part: '课堂表现', score: 68 + hash(skill + job.stationId, 29) }))

export function reportOf(trial: Trial): StationMatch {
  const marks = trial.marks.size ? [...trial.marks.values()].flat() : impression(trial)
  const stuDataList = inOrder.flatMap((tagName) => {
    const parts = marks.filter(({ skill }) => skill === tagName)
    if (!parts.length) return []
    return {
      tagName,
      score: mean(parts.map(({ score }) => score)),
      suggestion: advice[tagName],
      examVoList: parts.map(({ part, score }) => ({ scoreName: part, score })),
    }
  })
  return { stuDataList, score: mean(stuDataList.map(({ score }) => score)) }
}
