import { getOss } from '@/kernel_module/api/api'
import type {
  EstimationPaper,
  EstimationQuestion,
  EstimationSubject,
  SubjectVerdicts,
  Verdict,
} from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { within } from '@/phone/timing'

/** How long (ms) the result waits for a subject's questions. */
const PATIENCE = 5000

/**
 * One subject of the exam, with its questions and the learner's marks. The questions load when the learner first opens
 * its tab.
 */
export function subjectPaper(
  { id, title, questionsUrl = '' }: EstimationSubject,
  estimateId: string,
  /** marks of all subjects, by subject id */
  marks: Record<string, Verdict[]>,
) {
  const verdicts = () => marks[id] ?? []

  const paper = usePageContent(async () => {
    const file = await getOss<EstimationPaper>(questionsUrl, { isSilent: true })
    return file?.list ? file : null
  })

  /** All taps are sent. If there are several for a question, the last one counts. */
  function mark(question: EstimationQuestion, quesState: number): void {
    const { type, score, estimateSubjectTypeId } = question
    marks[id] = [...verdicts(), { quesState, id: question.id, type, score, estimateSubjectTypeId }]
  }
  const markOf = (question: EstimationQuestion) =>
    verdicts().findLast((verdict) => verdict.id === question.id)?.quesState

  /** Leaves out marks of questions that the school has removed since. If the questions can't be loaded, all marks count. */
  async function record(): Promise<SubjectVerdicts> {
    if (verdicts().length && !paper.data.value) await within(PATIENCE, paper.refresh())
    const file = paper.data.value
    const ids = file?.list?.flatMap(({ id, questList = [] }) => [id, ...questList.map((part) => part.id)])
    const counted =
      file === undefined ? verdicts() : verdicts().filter((verdict) => ids?.includes(verdict.id))
    return {
      id,
      name: title,
      estimateId,
      ...((file || counted.length) && { estimateSubjectQuesionVos: counted }),
    }
  }

  return { id, title, paper, mark, markOf, record }
}

export type SubjectPaper = ReturnType<typeof subjectPaper>
