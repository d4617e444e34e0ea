/** A group is marked a little before its title reaches the top. */
const AHEAD = 70

/** Which of the sections, given their tops, the scroll has come to. */
export const sectionAt = (tops: readonly number[], scrollTop: number): number =>
  Math.max(0, tops.filter((top) => top <= scrollTop + AHEAD).length - 1)
