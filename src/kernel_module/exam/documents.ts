/** Exams and answers are documents of the static host. */
import { request } from '@/phone/http'
import { withoutNulls } from '../tools/calls/withoutNulls'
import { decodeText, isJson } from '../utils/util'
import {
  partsOf,
  type AnswerDocument,
  type AnswerRecord,
  type Code,
  type ExamDocument,
  type ExamQuestion,
  type QuestionTypeEntry,
} from './records'

const PATIENCE = 30_000

/** An address comes as it is or encoded for a query. Decoding one that is not encoded would break its "%2B". */
const plainAddress = (address: string) => (/^(https?:\/)?\//.test(address) ? address : decodeText(address))

/** A document as it stands. */
export async function fetchDocument<T extends object>(address: string): Promise<T> {
  const { statusCode, data } = await request<T>({
    url: plainAddress(address),
    header: { 'content-type': 'application/x-www-form-urlencoded;charset=UTF-8' },
    timeout: PATIENCE,
  })
  if (statusCode !== 200 || typeof data !== 'object' || !data) throw new Error(`no document: ${statusCode}`)
  return withoutNulls(data)
}

/** What counts for a question whose worth nobody has written down. */
const scoreOf = (score?: Code) => (score === undefined || score === '' || Number.isNaN(+score) ? 1 : +score)

const fresh = (question: ExamQuestion): ExamQuestion => ({
  ...question,
  userAnswer: '',
  ...(partsOf(question).length && { list: partsOf(question).map(fresh) }),
})

/** Nothing is answered yet, and every question has the score of its type. */
export const withScores = (questions: ExamQuestion[], types: readonly QuestionTypeEntry[]): ExamQuestion[] =>
  questions.map((question) => {
    const entry = types.find(({ type }) => String(type) === String(question.type))
    return { ...fresh(question), score: scoreOf(entry?.preScore) }
  })

/** Questions that come without a document have scores of their own. */
export const withOwnScores = (questions: ExamQuestion[]): ExamQuestion[] =>
  questions.map((question) => ({ ...question, score: scoreOf(question.score) }))

/** Without `list` there is no exam. */
export async function getExamContentByOs(examUrl: string): Promise<ExamDocument & { list: ExamQuestion[] }> {
  const { list, ...exam } = await fetchDocument<ExamDocument>(examUrl)
  if (!Array.isArray(list)) throw new Error('an exam without questions')
  return { ...exam, list: withScores(list, exam.quesTypeList ?? []) }
}

/** What was handed in; nothing where the learner has not done so yet. */
export async function getUserAnswerByOs(answerUrl: string): Promise<AnswerRecord[] | undefined> {
  const { list } = await fetchDocument<AnswerDocument>(answerUrl)
  if (!list) return undefined
  return typeof list === 'string' ? (JSON.parse(list) as AnswerRecord[]) : list
}

const recordsOf = (answer: AnswerRecord['userAnswer']) =>
  ((isJson(answer) ? JSON.parse(answer) : answer) || []) as AnswerRecord[]

/** The questions with the answers and marks of their records. */
export function withAnswers(questions: ExamQuestion[], records: AnswerRecord[]): ExamQuestion[] {
  const byId = new Map(records.map((record) => [String(record.id), record]))
  const marked = (question: ExamQuestion, record?: AnswerRecord): ExamQuestion =>
    record
      ? { ...question, userAnswer: record.userAnswer as ExamQuestion['userAnswer'], isRight: record.isRight }
      : question

  return questions.map((question) => {
    const record = byId.get(String(question.id))
    if (!partsOf(question).length || !record) return marked(question, record)
    const answered = recordsOf(record.userAnswer)
    const list = partsOf(question).map((part, at) => marked(part, answered[at]))
    return { ...question, isRight: record.isRight, list }
  })
}
