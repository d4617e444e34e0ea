import { onActivated, onDeactivated } from 'vue'
import { onShow } from '@/phone/pages'

/** What each section provides to the careers tab. */
export interface CareersModule {
  refresh: () => unknown
  /** like `refresh`, but keeps the list that the learner has chosen */
  reload?: () => unknown
  loadMore?: () => unknown
}

/**
 * Calls `look` whenever the section shows: after a switch between sections, or when the learner comes back from another
 * page.
 */
export function onVisit(look: () => unknown): void {
  let isOnShow = false
  onActivated(() => {
    isOnShow = true
    look()
  })
  onDeactivated(() => (isOnShow = false))
  onShow(() => isOnShow && look())
}
