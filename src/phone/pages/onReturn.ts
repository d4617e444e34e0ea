import { onHide, onShow } from './hooks'

/** Calls `take` when the page shows again after another page or app covered it. */
export function onReturn(take: () => void): void {
  let wasCovered = false
  onHide(() => {
    wasCovered = true
  })
  onShow(() => wasCovered && take())
}
