/** What all question components have in common. */
import { computed, ref, watch, type WritableComputedRef } from 'vue'
import type { PunchAnswerRecord } from '@/kernel_module/api/paths'
import type { ExamQuestion, UserAnswer } from '@/kernel_module/exam/records'

export interface QuestionProps {
  /** The answer is written into this very record. */
  question: ExamQuestion
  /** handed in: shows what is right, and takes no more answers */
  isDisabled?: boolean
  /** comes back with each answer */
  questionIndex?: number
  /** Of a punch card: its records hold the right answer in the place of the learner's. */
  isPunch?: boolean
}

/** What a question component tells of an answer. */
export interface Answered {
  index: number
  userAnswer?: unknown
  /** the blank or line that was changed */
  userAnswerIndex?: number
  userAnswerData?: PunchAnswerRecord
}

/** One that has been handed in. */
export interface ReviewedQuestion extends ExamQuestion {
  /** of a punch card: what the answer has brought */
  userScore?: number | string
}

/** The learner's answer: in the question's record, or beside it where that holds the key. */
export function useAnswer(props: QuestionProps): WritableComputedRef<UserAnswer> {
  const beside = ref<UserAnswer>('')
  watch(
    () => props.question,
    () => (beside.value = ''),
  )
  return computed({
    get: () => (props.isPunch ? beside.value : (props.question.userAnswer ?? '')),
    set(answer) {
      if (props.isPunch) beside.value = answer
      else props.question.userAnswer = answer
    },
  })
}

/** The answer of questions that are answered with letters, one by one. */
export const lettersIn = (answer: unknown): string[] =>
  typeof answer === 'string' && answer ? answer.split(',') : []

/** What was chosen where the answer is wrong as a whole: some of it may be right. */
export const chosenInVain = ({ isRight, userAnswer }: ExamQuestion) =>
  isRight === 'N' ? lettersIn(userAnswer) : []

/** How an option stands once the paper has been handed in. */
export function markOf(question: ExamQuestion, letter: string): 'right' | 'wrong' | undefined {
  if (lettersIn(question.answerOption).includes(letter)) return 'right'
  return chosenInVain(question).includes(letter) ? 'wrong' : undefined
}

/** The letters of questions that ask whether something is true. */
export const judgements: Record<string, string | undefined> = { T: '正确', F: '错误' }

function punchAnswer(question: ExamQuestion, userAnswer: string): PunchAnswerRecord {
  const { id, type, content, score } = question
  return { isRight: userAnswer === question.userAnswer, id, type, content, score, userAnswer }
}

/** What a question tells when options of it have been chosen. */
export const chosenOf = (
  { question, questionIndex: index = -1, isPunch }: QuestionProps,
  userAnswer: string,
): Answered =>
  isPunch ? { index, userAnswerData: punchAnswer(question, userAnswer) } : { index, userAnswer }
