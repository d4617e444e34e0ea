/**
 * Limits scrolling to the neighbours of page `from`, on which the touch began: a quick flick would skip them, even with
 * CSS scroll snapping. Without `from`, there is no limit.
 */
export const besidePage = (from: number | undefined, place: number, size: number): number =>
  from === undefined ? place : Math.min(Math.max(place, (from - 1) * size), (from + 1) * size)
