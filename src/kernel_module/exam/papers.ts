/**
 * How to submit each kind of paper. A paper is plain data, because it may have to wait until the phone is online, even
 * if the app closes.
 */
import { getAction, postAction, postJson } from '../api/api'
import { globel } from '../api/globel'
import { withId } from '../api/path'
import type { ExamPoints } from '../api/paths'
import type { CallOptions } from '../tools/calls/gatewayCall'
import { newRecord, nullIfRefused, repeatable, type Check } from '../tools/calls/sendOnce'
import { isYes } from '../utils/util'

/** The fields that identify an exam in the backend's results. */
export interface ExamIds {
  examId: string
  planclassesId?: string
  classesId?: string
  scheduleId?: string
  /** the exam among the lesson's resources */
  resourceId?: string
  [field: string]: unknown
}

interface Service {
  post: (body: object, options?: CallOptions) => Promise<ExamPoints | null>
  /** The learner's results for this exam so far. Doing it again adds another one or changes it. */
  findResults?: (ids: ExamIds) => Promise<string[]>
  /** It can't be done again, so any result is this paper's. */
  isOnce?: boolean
}

const SILENT = { isSilent: true }

/** The learner's own rows in the class ranking. */
async function findInRanking(ids: ExamIds): Promise<string[]> {
  const ranking = await nullIfRefused(postAction(globel.getExamRank, ids, SILENT))
  const own = ranking?.list?.filter(({ me }) => isYes(me)) ?? []
  return own.map(({ useTime, rightNum }) => `${useTime} ${rightNum}`)
}

const services = {
  /** a test with a report */
  test: {
    post: (body, options) => postJson(globel.commitExam, body, options),
    async findResults(ids) {
      const report = await nullIfRefused(getAction(globel.everyDayExamScoreReport, ids, SILENT))
      return report?.stuAnswerUrl ? [`${report.stuAnswerUrl} ${report.useTIme} ${report.rightRate}`] : []
    },
  },
  /** a lesson's exam with a class ranking */
  lesson: {
    post: (body, options) => postAction(globel.receiveExam, body, options),
    async findResults({ resourceId, scheduleId, ...ids }) {
      const path = withId(globel.getScheduleExam, ids.planclassesId, ids.classesId, scheduleId, resourceId)
      const exam = await nullIfRefused(getAction(path, {}, SILENT))
      // Several lessons can have the same exam. The ranking doesn't say which one a result belongs to.
      return exam?.stuAnswerUrl ? findInRanking(ids) : []
    },
  },
  /** a quiz that the teacher starts in a live lesson */
  quiz: {
    post: (body, options) => postJson(globel.commitStuLiveBroadcastExam, body, options),
    async findResults(ids) {
      const { scheduleId, examId } = ids
      const tab = await getAction(globel.getScheduleSocketTab, { scheduleId }, SILENT)
      // While the teacher shows something else, the tab doesn't know about this quiz.
      if (tab?.tabBody?.examId !== examId) return findInRanking(ids)
      return isYes(tab.finish) ? [examId] : []
    },
    isOnce: true,
  },
  /** practice with collected questions, without a ranking */
  collected: {
    post: (body, options) => postAction(globel.receiveExam, body, options),
  },
} satisfies Record<string, Service>

export type PaperKind = keyof typeof services

export interface Paper {
  kind: PaperKind
  ids: ExamIds
  body: object
  /** Don't replace a paper that the backend already has, for example from another phone. */
  isFirst?: boolean
}

export const postPaper = ({ kind, body }: Pick<Paper, 'kind' | 'body'>, options?: CallOptions) =>
  services[kind].post(body, options)

/** Checks whether a paper has arrived although its response was lost. */
export function proofOf(kind: PaperKind, getIds: () => ExamIds | Promise<ExamIds>): Check {
  const { findResults, isOnce }: Service = services[kind]
  if (!findResults) return repeatable
  const find = async () => findResults(await getIds())
  return isOnce ? { isProcessed: async () => (await find()).length > 0 } : newRecord(find)
}
