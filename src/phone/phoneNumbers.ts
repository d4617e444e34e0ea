/**
 * Numbers as people write them: "138 0000 0009", "400-000-1001", "（010）6123 4567". Short ones like 95588 have no gaps.
 */
const gap = '[ .－–—-]*'
const PHONE_NUMBER = new RegExp(
  [
    String.raw`\+\d(?:${gap}\d){7,13}`,
    String.raw`1\d{2}${gap}\d{4}${gap}\d{4}`,
    String.raw`[48]00(?:${gap}\d){7}`,
    String.raw`(?:[(（]?0\d{2,3}[)）]?${gap})?\d{3,4}${gap}\d{4}`,
    String.raw`\d{5,}`,
  ].join('|'),
  'g',
)
const EXTENSION = /(?:转|分机|ext\.?)[ :：]*\d+/gi

/** The phone numbers in a text. Extensions are left out, because they are dialled after the call is answered. */
export const phoneNumbersIn = (text: string): string[] =>
  text.replace(EXTENSION, '').match(PHONE_NUMBER) ?? []
