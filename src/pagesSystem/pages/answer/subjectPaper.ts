import { shallowReactive } from 'vue'
import { getOss } from '@/kernel_module/api/api'
import type {
  EstimationPaper,
  EstimationQuestion,
  EstimationSubject,
  SubjectVerdicts,
  Verdict,
} from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'

/** One subject of the exam: its questions, which come when it is first looked at, and how they went. */
export function subjectPaper({ id, title, questionsUrl = '' }: EstimationSubject, estimateId: string) {
  const marks = shallowReactive(new Map<EstimationQuestion, number>())
  const verdicts: Verdict[] = []

  const paper = usePageContent(async () => {
    const file = await getOss<EstimationPaper>(questionsUrl, { isSilent: true })
    return file?.list ? file : null
  })

  /** Every tap is sent: of several about one question, the last counts. */
  function mark(question: EstimationQuestion, quesState: number): void {
    marks.set(question, quesState)
    const { id, type, score, estimateSubjectTypeId } = question
    verdicts.push({ quesState, id, type, score, estimateSubjectTypeId })
  }

  const record = (): SubjectVerdicts => ({
    id,
    name: title,
    estimateId,
    ...(paper.data.value && { estimateSubjectQuesionVos: verdicts }),
  })

  return { id, title, paper, marks, mark, record }
}

export type SubjectPaper = ReturnType<typeof subjectPaper>
