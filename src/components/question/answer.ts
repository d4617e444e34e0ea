/** Shared by all question components. */
import { computed, type WritableComputedRef } from 'vue'
import {
  hasLetter,
  itemsOf,
  lettersIn,
  type ExamQuestion,
  type UserAnswer,
} from '@/kernel_module/exam/records'

export interface QuestionProps {
  /** The components write the answer into this record. */
  question: ExamQuestion
  /** handed in: shows the right answer and accepts no changes */
  isDisabled?: boolean
  /** returned with each answer */
  questionIndex?: number
}

/** What a question component emits when the answer changes. */
export interface Answered {
  index: number
  userAnswer?: unknown
  /** index of the changed blank or line */
  userAnswerIndex?: number
}

export interface ReviewedQuestion extends ExamQuestion {
  /** for a check-in: the points for the answer */
  userScore?: number | string
}

/** The learner's answer in the question's record. */
export const useAnswer = (props: QuestionProps): WritableComputedRef<UserAnswer> =>
  computed({
    get: () => props.question.userAnswer ?? '',
    set: (answer) => (props.question.userAnswer = answer),
  })

/** The chosen letters of a wrong answer. Some of them may be right. */
export const chosenInVain = ({ isRight, userAnswer }: ExamQuestion) =>
  isRight === 'N' ? lettersIn(userAnswer) : []

/** The state of an option after the test was handed in. */
export function markOf(question: ExamQuestion, letter: string): 'right' | 'wrong' | undefined {
  if (hasLetter(question.answerOption, letter)) return 'right'
  return chosenInVain(question).includes(letter) ? 'wrong' : undefined
}

const judgements: Record<string, string | undefined> = { T: '正确', F: '错误' }

/** Puts the letters of a true-or-false question into words. Among more options, T and F are letters like any other. */
export const judgementOf = (question: ExamQuestion, answer: string) =>
  (itemsOf(question).length <= 2 && judgements[answer.toUpperCase()]) || answer
