import { defineStore } from 'pinia'
import { getOss, postJson, underOverlay } from '../../api/api'
import { globel } from '../../api/globel'
import type { CodeSuitGroup, PlanClass } from '../types'
import { personal } from '../sessionEnd'

const state = () => ({
  planclassesCode: '',
  planclassesList: [] as PlanClass[],
  suitList: [] as CodeSuitGroup[],
})

/** The course code that the learner is redeeming for a plan class. */
export const useCourseCodeStore = personal(
  defineStore('courseCode', {
    state,
    actions: {
      update(fields: Partial<ReturnType<typeof state>>) {
        Object.assign(this.$state, fields)
      },
      updatePlanclassesCode(code: string) {
        this.planclassesCode = code
      },
      /** Loads the packages that the code offers, from a file on the static host. */
      async getCodeSuitList(address: string): Promise<CodeSuitGroup[]> {
        const { data } = await getOss<{ data?: CodeSuitGroup[] }>(address)
        this.suitList = data ?? []
        return this.suitList
      },
      bindSuitGroup({ suitId, planclassesCode }: { suitId: string; planclassesCode: string }) {
        return underOverlay(postJson(globel.BINDSUITGROUP, { suitId, planclassesCode }))
      },
    },
  }),
)
