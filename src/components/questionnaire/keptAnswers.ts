import type { FormAnswerRecord } from '@/kernel_module/api/paths'
import { unsentAt } from '@/kernel_module/tools/unsent'

type Answers = Record<string, Partial<FormAnswerRecord>>

/** The answers to a questionnaire that haven't been sent. `orderId`: the order that they belong to. */
export function keptAnswers(formId = '', orderId = '') {
  const unsent = unsentAt<Answers>(`questionnaire ${formId} ${orderId}`)
  const isAnswered = ({ componentsAnswer }: Answers[string]) => !!componentsAnswer
  return {
    ...unsent,
    keep: (answers: Answers) =>
      Object.values(answers).some(isAnswered) ? unsent.keep(answers) : unsent.remove(),
  }
}
