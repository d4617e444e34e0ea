import { onBeforeUnmount, ref, type Ref } from 'vue'
import { examProgress } from '@/kernel_module/exam/progress'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import { onHide, onShow } from '@/phone/pages'

interface OpenExam {
  questions: Ref<ExamQuestion[]>
  isDisabled: Ref<boolean>
  userTime: Ref<number>
  /** Another window has handed it in. */
  onGone: () => void
}

/** What was answered stays on the phone until it is handed in, whatever closes the exam. */
export function useExamProgress(examId: string, { questions, isDisabled, userTime, onGone }: OpenExam) {
  const progress = examProgress(examId)
  let isBegun = false
  /** What the learner answers would be there again; not where the phone is full. */
  const isKept = ref(true)

  /** What was answered earlier, or in another window. */
  function catchUp() {
    const left = progress.restore(questions.value)
    if (!left) return
    questions.value = left.questions
    userTime.value = Math.max(userTime.value, left.time)
  }

  /** Goes on from where the learner left it. */
  function resume() {
    catchUp()
    isBegun = true
  }

  function keep() {
    if (isBegun && !isDisabled.value) isKept.value = progress.save(userTime.value, questions.value)
  }

  onShow(() => {
    if (isBegun && !isDisabled.value) catchUp()
  })
  // Parts of a question, and texts that are being typed, tell nothing of themselves.
  onHide(keep)
  onBeforeUnmount(keep)

  progress.onRemovedElsewhere(() => {
    if (isBegun && !isDisabled.value) onGone()
  })

  return { isKept, resume, catchUp, keep, forget: progress.remove }
}
