import type { FormAnswerRecord } from '@/kernel_module/api/paths'
import { unsentAt } from '@/kernel_module/tools/unsent'

type Answers = Record<string, Partial<FormAnswerRecord>>

/** What somebody has answered in a questionnaire and not sent yet. `orderId`: it belongs to an order. */
export function keptAnswers(formId = '', orderId = '') {
  const unsent = unsentAt<Answers>(`questionnaire ${formId} ${orderId}`)
  const isAnswered = ({ componentsAnswer }: Answers[string]) => !!componentsAnswer
  return {
    ...unsent,
    keep: (answers: Answers) =>
      Object.values(answers).some(isAnswered) ? unsent.keep(answers) : unsent.remove(),
  }
}
