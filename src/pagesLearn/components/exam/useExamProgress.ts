import { onBeforeUnmount, type Ref } from 'vue'
import { examProgress } from '@/kernel_module/exam/progress'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import { onHide } from '@/phone/pages'

interface OpenExam {
  questions: Ref<ExamQuestion[]>
  isDisabled: Ref<boolean>
  userTime: Ref<number>
}

/** What was answered stays on the phone until it is handed in, whatever closes the exam. */
export function useExamProgress(examId: string, { questions, isDisabled, userTime }: OpenExam) {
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
