/** How answers get to the platform. A paper is plain data: it may have to wait for the line, also while the app is closed. */
import { getAction, postAction, postJson } from '../api/api'
import { globel } from '../api/globel'
import type { ExamPoints } from '../api/paths'
import { newRecord, repeatable, nullIfRefused, type Check } from '../tools/calls/sendOnce'
import type { CallOptions } from '../tools/calls/gatewayCall'
import { isYes } from '../utils/util'

/** What the platform's results name an exam by. */
export interface ExamName {
  examId: string
  [field: string]: unknown
}

interface Road {
  post: (body: object, options?: CallOptions) => Promise<ExamPoints | null>
  /** What the platform has of the learner's own; an exam that was done before has another result then. */
  results?: (named: ExamName) => Promise<string[]>
}

const SILENT = { isSilent: true }

/** The learner's own rows in the class's ranking of an exam. */
async function rankedResults(named: ExamName): Promise<string[]> {
  const ranking = await nullIfRefused(postAction(globel.getExamRank, named, SILENT))
  const own = ranking?.list?.filter(({ me }) => isYes(me)) ?? []
  return own.map(({ useTime, rightNum }) => `${useTime} ${rightNum}`)
}

const roads = {
  /** a test, which has a report */
  test: {
    post: (body, options) => postJson(globel.commitExam, body, options),
    async results(named) {
      const report = await nullIfRefused(getAction(globel.everyDayExamScoreReport, named, SILENT))
      return report?.stuAnswerUrl ? [`${report.stuAnswerUrl} ${report.useTIme} ${report.rightRate}`] : []
    },
  },
  /** of a lesson, whose class has a ranking */
  lesson: {
    post: (body, options) => postAction(globel.receiveExam, body, options),
    results: rankedResults,
  },
  /** pushed to the class in a live lesson */
  quiz: {
    post: (body, options) => postJson(globel.commitStuLiveBroadcastExam, body, options),
    async results(named) {
      const { scheduleId, examId } = named
      const tab = await getAction(globel.getScheduleSocketTab, { scheduleId }, SILENT)
      // While the class sees something else, the tab doesn't know about this quiz.
      if (tab?.tabBody?.examId !== examId) return rankedResults(named)
      return tab.finish ? [examId] : []
    },
  },
  /** collected questions, which nobody is compared by */
  collected: {
    post: (body, options) => postAction(globel.receiveExam, body, options),
  },
} satisfies Record<string, Road>

export type PaperKind = keyof typeof roads

export interface Paper {
  kind: PaperKind
  named: ExamName
  body: object
  /** It must not replace a paper that the platform already has, for example from another phone. */
  isFirst?: boolean
}

export const postPaper = ({ kind, body }: Omit<Paper, 'named'>, options?: CallOptions) =>
  roads[kind].post(body, options)

/** What a paper says. Another try of the same has taken longer. */
export const answersIn = (body: object): string => JSON.stringify({ ...body, useTime: undefined })

/** How to find out about one whose answer was lost. */
export function proofOf(kind: PaperKind, named: () => ExamName | Promise<ExamName>): Check {
  const { results }: Road = roads[kind]
  return results ? newRecord(async () => results(await named())) : repeatable
}
