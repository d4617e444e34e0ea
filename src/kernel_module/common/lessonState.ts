/** The states of a lesson, as the gateway numbers them. */
export const NOT_BEGUN = 0
export const LIVE = 1
export const RECORDED = 2
