declare const answered: unique symbol

/**
 * Yes or no from the gateway, whose services write it in four ways. Nothing compares it by hand: the type refuses most
 * of that, `npm run lint` the rest.
 */
export interface Flag {
  readonly [answered]: never
}

const YES = ['1', 'Y', 'true']
const NO = ['0', 'N', 'false']

/** Among a page's options a flag has become text. */
type Given = Flag | string | null

/** What is absent is neither yes nor no: where it counts as yes, ask `!isNo(…)`. */
export const isYes = (flag?: Given): boolean => YES.includes(String(flag))
export const isNo = (flag?: Given): boolean => NO.includes(String(flag))

/** A flag of our own: what the learner has just changed, or what the demonstration platform answers. */
export const flag = (is: boolean) => (is ? '1' : '0') as unknown as Flag
