import { onShow } from '@/phone/pages'
import { formatDay } from '../../utils/util'

/** The app stays open overnight: calls when a page shows again on another day, with the one it showed on before. */
export function onNewDay(begin: (before: string) => void): void {
  let day = formatDay(new Date())
  onShow(() => {
    const before = day
    day = formatDay(new Date())
    if (day !== before) begin(before)
  })
}
