import { defineStore } from 'pinia'
import type { FormAnswerRecord } from '../../api/paths'
import { personal } from '../sessionEnd'

/** Empty until the learner has answered. */
type Answer = Partial<FormAnswerRecord>

export const noAnswers = () => ({
  submitData: {} as Record<string, Answer>,
  /** the fields' keys in the order of the questionnaire */
  submitDataIds: [] as string[],
  /** parts of the questionnaire whose fields are still loading */
  awaitedIds: [] as string[],
  /** the learner has tried to submit: mark fields without an answer */
  isChecked: false,
})

/** The questionnaire that is being filled in. Answers are stored by the field's key. */
export const useFormStore = personal(
  defineStore('form', {
    state: noAnswers,
    actions: {
      SET_SUBMITDATA({ key, data }: { key: string; data: Answer }) {
        this.submitData[key] = data
      },
      /** A field that registers again keeps its position and its answer. */
      register(key: string) {
        if (this.submitDataIds.includes(key)) return
        this.submitData[key] ??= {}
        this.submitDataIds.push(key)
      },
      await(componentId: string) {
        this.awaitedIds.push(componentId)
      },
      settle(componentId: string) {
        this.awaitedIds = this.awaitedIds.filter((id) => id !== componentId)
      },
    },
  }),
)
