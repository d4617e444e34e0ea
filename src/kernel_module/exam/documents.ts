/** Exams and answers are JSON files on the static host. */
import { request } from '@/phone/http'
import { normalize } from '../tools/calls/normalize'
import { decodeText, isJson } from '../utils/util'
import {
  partsOf,
  recordsFor,
  type AnswerDocument,
  type AnswerRecord,
  type Code,
  type ExamDocument,
  type ExamQuestion,
  type QuestionTypeEntry,
  type UserAnswer,
} from './records'

const PATIENCE = 30_000

/** The address may be encoded for a query. Decoding one that isn't would break its "%2B". */
const plainAddress = (address: string) => (/^(https?:\/)?\//.test(address) ? address : decodeText(address))

/** Loads the current state of a file: answers are stored under the same address when they are handed in again. */
export async function fetchDocument<T extends object>(address: string): Promise<T> {
  const { statusCode, data } = await request<T>({
    url: plainAddress(address),
    header: { 'content-type': 'application/x-www-form-urlencoded;charset=UTF-8' },
    timeout: PATIENCE,
    cache: 'no-cache',
  })
  if (statusCode !== 200 || typeof data !== 'object' || !data) throw new Error(`no document: ${statusCode}`)
  return normalize(data)
}

/** A question without a score is worth 1. */
const scoreOf = (score?: Code) => (score === undefined || score === '' || Number.isNaN(+score) ? 1 : +score)

const fresh = (question: ExamQuestion): ExamQuestion => ({
  ...question,
  userAnswer: '',
  ...(partsOf(question).length && { list: partsOf(question).map(fresh) }),
})

/** Clears all answers and gives every question the score of its type. */
export const withScores = (questions: ExamQuestion[], types: readonly QuestionTypeEntry[]): ExamQuestion[] =>
  questions.map((question) => {
    const entry = types.find(({ type }) => String(type) === String(question.type))
    return { ...fresh(question), score: scoreOf(entry?.preScore) }
  })

/** For questions that don't come from an exam file: each has its own score and answer. */
export const asCollected = (questions: ExamQuestion[]): ExamQuestion[] =>
  questions.map((question) => ({ ...withAnswer(question, question), score: scoreOf(question.score) }))

/** Rejects if the file has no `list`: then there is no exam. */
export async function getExamContentByOs(examUrl: string): Promise<ExamDocument & { list: ExamQuestion[] }> {
  const { list, ...exam } = await fetchDocument<ExamDocument>(examUrl)
  if (!Array.isArray(list)) throw new Error('an exam without questions')
  return { ...exam, list: withScores(list, exam.quesTypeList ?? []) }
}

/** The answers that were handed in; `undefined` if there are none yet. */
export async function getUserAnswerByOs(answerUrl: string): Promise<AnswerRecord[] | undefined> {
  const { list } = await fetchDocument<AnswerDocument>(answerUrl)
  if (!list) return undefined
  return typeof list === 'string' ? (JSON.parse(list) as AnswerRecord[]) : list
}

const recordsOf = (answer?: AnswerRecord['userAnswer']) =>
  ((isJson(answer) ? JSON.parse(answer) : answer) || []) as AnswerRecord[]

type StoredAnswer = Pick<AnswerRecord, 'id'> & Partial<Pick<AnswerRecord, 'userAnswer' | 'isRight'>>

/** Adds a stored answer and its mark to a question, or to the parts of a comprehensive one. */
function withAnswer(question: ExamQuestion, record?: StoredAnswer): ExamQuestion {
  if (!record) return question
  const { userAnswer, isRight } = record
  if (!partsOf(question).length) return { ...question, userAnswer: (userAnswer ?? '') as UserAnswer, isRight }
  const answered = recordsOf(userAnswer)
  const list = partsOf(question).map((part, at) => withAnswer(part, answered[at]))
  return { ...question, isRight, list }
}

/** Adds the stored answers and marks to the questions. */
export function withAnswers(questions: ExamQuestion[], records: StoredAnswer[]): ExamQuestion[] {
  const found = recordsFor(questions, records)
  return questions.map((question, at) => withAnswer(question, found[at]))
}
