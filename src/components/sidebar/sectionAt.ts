/** Mark a group slightly before its title reaches the top. */
const AHEAD = 70

/** Index of the section at this scroll position, given the sections' tops. */
export const sectionAt = (tops: readonly number[], scrollTop: number): number =>
  Math.max(0, tops.filter((top) => top <= scrollTop + AHEAD).length - 1)
