/**
 * How far pages of one size may be scrolled with the touch that began on page `from`: a quick flick would run past the
 * neighbour, whatever the style says of snapping. Without `from` they move freely.
 */
export const besidePage = (from: number | undefined, place: number, size: number): number =>
  from === undefined ? place : Math.min(Math.max(place, (from - 1) * size), (from + 1) * size)
