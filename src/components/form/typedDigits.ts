/** Accepts numbers pasted from a message or an address book, such as +86 138-0000-0001. */
export function phoneDigits(text: string): string {
  const digits = text.replace(/\D/g, '')
  return digits.replace(/^(?:00)?86(?=1)/, '').slice(0, 11)
}

/** Accepts a whole pasted message: the code is its only number of six digits. */
export function codeDigits(text: string): string {
  const [code] = /(?<!\d)\d{6}(?!\d)/.exec(text) ?? []
  return code ?? text.replace(/\D/g, '').slice(0, 6)
}

/** Accepts a printed code pasted with spaces, or with its label: "课程码：MUYING2026". */
export const printedCode = (text: string) => text.replace(/^.*[：:]|\s/gs, '')

/** Toast after a request for a code that got no response. */
export const CODE_NOT_SURE = '没有收到结果，验证码可能已经发出。请先查看短信，没有收到再重发。'

export const WRONG_PHONE = '请输入正确手机号'

export const isPhoneNumber = (text: string) => /^1[2-9]\d{9}$/.test(text)
