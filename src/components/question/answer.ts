/** What all question components have in common. */
import { computed, type WritableComputedRef } from 'vue'
import type { ExamQuestion, UserAnswer } from '@/kernel_module/exam/records'

export interface QuestionProps {
  /** The answer is written into this very record. */
  question: ExamQuestion
  /** handed in: shows what is right, and takes no more answers */
  isDisabled?: boolean
  /** comes back with each answer */
  questionIndex?: number
}

/** What a question component tells of an answer. */
export interface Answered {
  index: number
  userAnswer?: unknown
  /** the blank or line that was changed */
  userAnswerIndex?: number
}

/** One that has been handed in. */
export interface ReviewedQuestion extends ExamQuestion {
  /** of a punch card: what the answer has brought */
  userScore?: number | string
}

/** The learner's answer, as the question's record has it. */
export const useAnswer = (props: QuestionProps): WritableComputedRef<UserAnswer> =>
  computed({
    get: () => props.question.userAnswer ?? '',
    set: (answer) => (props.question.userAnswer = answer),
  })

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
