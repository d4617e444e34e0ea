import { onHide, onShow } from '@/phone/pages'

/** Whenever the page shows again after another one has covered it. */
export function onReturn(take: () => void): void {
  let wasCovered = false
  onHide(() => {
    wasCovered = true
  })
  onShow(() => wasCovered && take())
}
