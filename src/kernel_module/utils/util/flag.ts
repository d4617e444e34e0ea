declare const answered: unique symbol

/**
 * A boolean from the gateway, whose services write it in four ways. Don't compare it directly: the types and `npm run
 * lint` refuse that. Use `isYes` and `isNo`.
 */
export interface Flag {
  readonly [answered]: never
}

const YES = ['1', 'Y', 'true']
const NO = ['0', 'N', 'false']

/** Flags in a page's query parameters are texts, and the messaging service has booleans. */
type Given = Flag | string | boolean | null

/** Both are false for a missing flag. Where missing means yes, use `!isNo(…)`. */
export const isYes = (flag?: Given): boolean => YES.includes(String(flag))
export const isNo = (flag?: Given): boolean => NO.includes(String(flag))

/** Creates a flag, for what the learner has just changed and for the demo backend's responses. */
export const flag = (is: boolean) => (is ? '1' : '0') as unknown as Flag
