import { onHide, onShow } from '@/phone/pages'

/** Calls `take` when the page shows again after another page covered it. */
export function onReturn(take: () => void): void {
  let wasCovered = false
  onHide(() => {
    wasCovered = true
  })
  onShow(() => wasCovered && take())
}
