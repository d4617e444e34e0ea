import { onBeforeUnmount, ref, type Ref } from 'vue'
import type { ExamPoints } from '@/kernel_module/api/paths'
import { examProgress } from '@/kernel_module/exam/progress'
import type { ExamQuestion } from '@/kernel_module/exam/records'
import { onHide, onShow } from '@/phone/pages'

interface OpenExam {
  questions: Ref<ExamQuestion[]>
  isDisabled: Ref<boolean>
  userTime: Ref<number>
  /** The exam has been handed in on another page, in another window, or late. */
  onEnd: (points: ExamPoints) => void
}

/** Keeps the answers on the phone until they are handed in, even if the phone closes the app. */
export function useExamProgress(examId: string, { questions, isDisabled, userTime, onEnd }: OpenExam) {
  const progress = examProgress(examId)
  let isBegun = false
  /** False if the phone's storage is full, so answers would be lost when the app closes. */
  const isKept = ref(true)

  /** Restores answers from an earlier visit or another window. */
  function catchUp() {
    const left = progress.restore(questions.value)
    if (!left) return
    questions.value = left.questions
    userTime.value = Math.max(userTime.value, left.time)
  }

  /** Restores the answers, and saves further ones from now on. */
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
  // Parts of a question emit no `change`, and neither do texts that are still being typed.
  onHide(keep)
  onBeforeUnmount(keep)

  progress.onEnd((points) => {
    if (isDisabled.value) return
    catchUp()
    onEnd(points ?? {})
  })

  return { isKept, resume, catchUp, keep, end: progress.end }
}
