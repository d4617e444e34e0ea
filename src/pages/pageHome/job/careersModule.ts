import { onActivated, onDeactivated } from 'vue'
import { onShow } from '@/phone/pages'

/** What the careers tab asks of the module on show. */
export interface CareersModule {
  refresh: () => unknown
  /** The same without leaving the list that the learner has chosen, where refreshing begins anew. */
  reload?: () => unknown
  loadMore?: () => unknown
}

/** Runs whenever the learner comes to the module: from its neighbours, or back from a page of its own. */
export function onVisit(look: () => unknown): void {
  let isOnShow = false
  onActivated(() => {
    isOnShow = true
    look()
  })
  onDeactivated(() => (isOnShow = false))
  onShow(() => isOnShow && look())
}
