/** How far a lesson is, as the gateway numbers it in all its records. */
export const NOT_BEGUN = 0
export const LIVE = 1
export const RECORDED = 2
