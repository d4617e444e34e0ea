import { defineStore } from 'pinia'
import { personal } from '../sessionEnd'

/** Points just earned and the new total; an empty record once they have been shown. */
export interface PointsBubbleNotice {
  showBubble: true
  point: number
  totalPoint: number
}
export type PendingPoints = PointsBubbleNotice | Record<string, never>

/** What class pages and the messaging workbench hand to one another without a query. */
export const usePlanClassesScheduleStore = personal(
  defineStore('planClassesSchedule', {
    state: () => ({
      /** The switch of every points bubble. */
      showBubble: true,
      /** The subject on show has a test tree and a score forecast. */
      showForecastScore: false,
      /** Points of the last exam and of the last punch card, for the next page that shows them. */
      testExamPoint: {} as PendingPoints,
      punchCardPoint: {} as PendingPoints,
    }),
    actions: {
      updateSubjectForecastScore(flag: boolean) {
        this.showForecastScore = flag
      },
      testExamPointEvent(points: PendingPoints) {
        this.testExamPoint = points
      },
      punchCardPointEvent(points: PendingPoints) {
        this.punchCardPoint = points
      },
    },
  }),
)
