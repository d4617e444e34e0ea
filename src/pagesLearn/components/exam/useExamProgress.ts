import { onBeforeUnmount, type Ref } from 'vue'
import { examProgress } from '@/kernel_module/exam/progress'
import { onHide } from '@/phone/pages'
import type { Exam } from './useExam'

/** What was answered stays on the phone until it is handed in, whatever closes the exam. */
export function useExamProgress(
  examId: string,
  { questions, isDisabled }: Pick<Exam, 'questions' | 'isDisabled'>,
  userTime: Ref<number>,
) {
  const progress = examProgress(examId)
  let isBegun = false

  /** Goes on from where the learner left it. */
  function resume() {
    const left = progress.restore(questions.value)
    if (left) {
      questions.value = left.questions
      userTime.value = left.time
    }
    isBegun = true
  }

  function keep() {
    if (isBegun && !isDisabled.value) progress.save(userTime.value, questions.value)
  }
  // Parts of a question, and texts that are being typed, tell nothing of themselves.
  onHide(keep)
  onBeforeUnmount(keep)

  return { resume, keep, forget: progress.remove }
}
