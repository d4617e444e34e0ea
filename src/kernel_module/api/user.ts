import { $mRouter } from '../common/router'
import { $mRoutesConfig } from '../common/routes'
import type { ExamQuestion } from '../exam/records'
import { pack } from '../utils/util'
import { lookUp } from '../tools/pages/lookUp'
import { getOss, postAction } from './api'
import { globel } from './globel'
import { getCollectQues } from './public'

export const loadBaseInfo = (params: object = {}) => postAction(globel.loadBaseInfo, params)

/** "do" starts the exam again. Any other mode shows the learner's answers. */
export type ExamMode = 'do' | 'look' | (string & {})

export async function getExam(url: string, userAnswer: unknown, mode: ExamMode): Promise<ExamQuestion> {
  const questions = await getOss<ExamQuestion>(url)
  return mode === 'do' ? questions : { ...questions, userAnswer: userAnswer as ExamQuestion['userAnswer'] }
}

export interface ExamCollection {
  collectId: string
  planclassesId?: string
  classesId?: string
  scheduleId?: string
  knowId?: string
}

async function getExams({ collectId }: ExamCollection, mode: ExamMode): Promise<ExamQuestion[]> {
  const sets = (await getCollectQues({ collectId })) ?? []
  return Promise.all(sets.map(({ url, userAnswer }) => getExam(url, userAnswer, mode)))
}

/** Opens all question sets of a collection as one exam. If one of them fails to load, nothing opens. */
export async function goExam(collection: ExamCollection, mode: ExamMode): Promise<void> {
  const exams = await lookUp(getExams(collection, mode))
  if (!exams) return
  $mRouter.push({
    route: $mRoutesConfig.EXAM,
    query: {
      examList: pack(exams),
      ...collection,
      ...(mode === 'do' && { redoExam: '1' }),
    },
  })
}
