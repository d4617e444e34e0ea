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
import { unsentAt } from '@/kernel_module/tools/unsent'

/**
 * One subject of the exam: its questions, which come when it is first looked at, and how they went. Phones close an app
 * that is out of sight: what has been marked by then is there again.
 */
export function subjectPaper({ id, title, questionsUrl = '' }: EstimationSubject, estimateId: string) {
  const kept = unsentAt<Verdict[]>(`estimation ${estimateId} ${id}`)
  const verdicts = shallowReactive(kept.content() ?? [])

  const paper = usePageContent(async () => {
    const file = await getOss<EstimationPaper>(questionsUrl, { isSilent: true })
    return file?.list ? file : null
  })

  /** Every tap is sent: of several about one question, the last counts. */
  function mark({ id, type, score, estimateSubjectTypeId }: EstimationQuestion, quesState: number): void {
    verdicts.push({ quesState, id, type, score, estimateSubjectTypeId })
    kept.keep(verdicts)
  }
  const markOf = (question: EstimationQuestion) =>
    verdicts.findLast(({ id }) => id === question.id)?.quesState

  const record = (): SubjectVerdicts => ({
    id,
    name: title,
    estimateId,
    ...((paper.data.value || verdicts.length) && { estimateSubjectQuesionVos: verdicts }),
  })

  return { id, title, paper, mark, markOf, record, forget: kept.remove }
}

export type SubjectPaper = ReturnType<typeof subjectPaper>
