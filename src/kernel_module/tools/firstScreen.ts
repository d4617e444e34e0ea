/** in milliseconds; until then, the first screen has the network and the processor to itself */
const FIRST_SCREEN = 1000

/** Wait for this before loading code that the first screen doesn't need. */
export const firstScreen = new Promise<void>((resolve) => setTimeout(resolve, FIRST_SCREEN))
