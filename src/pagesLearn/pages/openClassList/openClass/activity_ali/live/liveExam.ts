/** The exams of a live lesson: loads their documents once, and builds the fields to hand in. */
import { getExamContentByOs } from '@/kernel_module/exam/documents'
import { gradeExam, summedUp } from '@/kernel_module/exam/grading'
import { kindOf, type AnswerRecord, type ExamQuestion } from '@/kernel_module/exam/records'
import { useLiveTabStore } from '@/kernel_module/store/modules/liveTab'
import type { LiveExam } from '@/kernel_module/store/types'
import { dedupe } from '@/kernel_module/tools/dedupe'
import type { StompTabMessage } from '@/kernel_module/websocket/store'
import { pause } from '@/phone/timing'

export function mergeExam(examId: string, exam: LiveExam): LiveExam {
  const store = useLiveTabStore()
  const merged = { ...store.examMap[examId], ...exam }
  store.SET_EXAMMAP({ ...store.examMap, [examId]: merged })
  return merged
}

const fetchExam = dedupe(
  async (examId: string, examUrl: string) => mergeExam(examId, await getExamContentByOs(examUrl)),
  (examId) => examId,
)

/** Milliseconds before each retry; the last value repeats. */
const PAUSES = [1000, 3000, 10_000]

/** Retries for as long as the class sees the exam, because its time is running and there may be no further push. */
export async function loadLiveExam(
  { examId, examUrl }: StompTabMessage,
  isShown: () => boolean,
): Promise<LiveExam | undefined> {
  if (!examId) return undefined
  const known = useLiveTabStore().examMap[examId]
  if (known?.list || !examUrl) return known
  for (let tries = 0; isShown(); tries++) {
    const exam = await fetchExam(examId, examUrl).catch(() => undefined)
    if (exam) return exam
    await pause(PAUSES[tries] ?? PAUSES.at(-1)!)
  }
  return undefined
}

/** In a live lesson, questions without points count as wrong. */
const markOf = (question: ExamQuestion, record: AnswerRecord): AnswerRecord =>
  kindOf(question) === 'parts' || record.score ? record : { ...record, isRight: 'N' }

export function handInFields(exam: LiveExam, questions: ExamQuestion[]) {
  const records = gradeExam(questions).map((record, at) => markOf(questions[at]!, record))
  return {
    knowId: exam.knowId,
    examId: exam.id,
    type: exam.type,
    ...summedUp(records, exam.quesNum),
  }
}
