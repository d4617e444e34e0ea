/**
 * How to submit each kind of paper. A paper is plain data, because it may have to wait until the phone is online, even
 * if the app closes.
 */
import { getAction, postAction, postJson } from '../api/api'
import { globel } from '../api/globel'
import type { ExamPoints } from '../api/paths'
import { newRecord, repeatable, nullIfRefused, type Check } from '../tools/calls/sendOnce'
import type { CallOptions } from '../tools/calls/gatewayCall'
import { isYes } from '../utils/util'

/** The fields that identify an exam in the backend's results. */
export interface ExamName {
  examId: string
  [field: string]: unknown
}

interface Road {
  post: (body: object, options?: CallOptions) => Promise<ExamPoints | null>
  /** The learner's results for this exam so far. Doing it again adds another one or changes it. */
  results?: (named: ExamName) => Promise<string[]>
}

const SILENT = { isSilent: true }

/** The learner's own rows in the class ranking. */
async function rankedResults(named: ExamName): Promise<string[]> {
  const ranking = await nullIfRefused(postAction(globel.getExamRank, named, SILENT))
  const own = ranking?.list?.filter(({ me }) => isYes(me)) ?? []
  return own.map(({ useTime, rightNum }) => `${useTime} ${rightNum}`)
}

const roads = {
  /** a test with a report */
  test: {
    post: (body, options) => postJson(globel.commitExam, body, options),
    async results(named) {
      const report = await nullIfRefused(getAction(globel.everyDayExamScoreReport, named, SILENT))
      return report?.stuAnswerUrl ? [`${report.stuAnswerUrl} ${report.useTIme} ${report.rightRate}`] : []
    },
  },
  /** a lesson's exam with a class ranking */
  lesson: {
    post: (body, options) => postAction(globel.receiveExam, body, options),
    results: rankedResults,
  },
  /** a quiz that the teacher starts in a live lesson */
  quiz: {
    post: (body, options) => postJson(globel.commitStuLiveBroadcastExam, body, options),
    async results(named) {
      const { scheduleId, examId } = named
      const tab = await getAction(globel.getScheduleSocketTab, { scheduleId }, SILENT)
      // While the teacher shows something else, the tab doesn't know about this quiz.
      if (tab?.tabBody?.examId !== examId) return rankedResults(named)
      return tab.finish ? [examId] : []
    },
  },
  /** practice with collected questions, without a ranking */
  collected: {
    post: (body, options) => postAction(globel.receiveExam, body, options),
  },
} satisfies Record<string, Road>

export type PaperKind = keyof typeof roads

export interface Paper {
  kind: PaperKind
  named: ExamName
  body: object
  /** Don't replace a paper that the backend already has, for example from another phone. */
  isFirst?: boolean
}

export const postPaper = ({ kind, body }: Omit<Paper, 'named'>, options?: CallOptions) =>
  roads[kind].post(body, options)

/** The answers as text, to recognise a second attempt. The time used differs between attempts. */
export const answersIn = (body: object): string => JSON.stringify({ ...body, useTime: undefined })

/** Checks whether a paper has arrived although its response was lost. */
export function proofOf(kind: PaperKind, named: () => ExamName | Promise<ExamName>): Check {
  const { results }: Road = roads[kind]
  return results ? newRecord(async () => results(await named())) : repeatable
}
