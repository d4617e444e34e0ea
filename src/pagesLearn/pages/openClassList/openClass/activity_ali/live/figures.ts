/*
 * Turns the numbers of a live lesson into text, with fallbacks for missing ones.
 */
import { clockText } from '@/kernel_module/utils/util'

/** 80 → 80.0 */
export const rateText = (percent?: number) => (Number(percent) || 0).toFixed(1)

/** 3725 → 1时2分5秒 */
export function durationText(seconds = 0): string {
  const parts = [
    [Math.floor(seconds / 3600), '时'],
    [Math.floor((seconds % 3600) / 60), '分'],
    [Math.floor(seconds % 60), '秒'],
  ] as const
  // Parts that are zero are dropped: 3605 gives 1时5秒. If nothing remains, 0秒 is shown.
  return parts.map(([count, unit]) => (count ? `${count}${unit}` : '')).join('') || '0秒'
}

/** 125 → 02:05; from one hour on 01:02:05 */
export const countDownText = (seconds: number): string => clockText(seconds, seconds < 3600 ? 2 : 3)
