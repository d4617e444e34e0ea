/** At a cold start, what the first screen shows has the line and the processor to itself (ms). */
const FIRST_SCREEN = 1000

/** For code that the first screen can do without: settled soon after the app's start, and from then on. */
export const firstScreen = new Promise<void>((resolve) => setTimeout(resolve, FIRST_SCREEN))
