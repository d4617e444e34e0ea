import { defineStore } from 'pinia'
import type { FormAnswerRecord } from '../../api/paths'
import { personal } from '../sessionEnd'

/** A field that nobody has answered yet has an empty record. */
type Answer = Partial<FormAnswerRecord>

export const noAnswers = () => ({
  submitData: {} as Record<string, Answer>,
  /** the keys in the order in which the fields came */
  submitDataIds: [] as string[],
  /** fields that are still on their way, by the id of their part of the questionnaire */
  awaitedIds: [] as string[],
  /** Somebody has tried to send it with answers missing: those fields are marked. */
  isChecked: false,
})

/** The questionnaire that is being filled in: an answer a field, by the field's key. */
export const useFormStore = personal(
  defineStore('form', {
    state: noAnswers,
    actions: {
      SET_SUBMITDATA({ key, data }: { key: string; data: Answer }) {
        this.submitData[key] = data
      },
      /** A field that comes again keeps its place and its answer. */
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
