import { defineStore } from 'pinia'
import { personal } from '../sessionEnd'

/** What class pages and the messaging workbench hand to one another without a query. */
export const usePlanClassesScheduleStore = personal(
  defineStore('planClassesSchedule', {
    state: () => ({
      /** The switch of every points bubble. */
      showBubble: true,
      /** The subject on show has a test tree and a score forecast. */
      showForecastScore: false,
    }),
    actions: {
      updateSubjectForecastScore(flag: boolean) {
        this.showForecastScore = flag
      },
    },
  }),
)
