/** Numbers are pasted as they stand in a message or an address book: +86 138-0000-0001 */
export function phoneDigits(text: string): string {
  const digits = text.replace(/\D/g, '')
  return digits.replace(/^(?:00)?86(?=1)/, '').slice(0, 11)
}

/** A whole message may be pasted: its code is the only number of six digits. */
export function codeDigits(text: string): string {
  const [code] = /(?<!\d)\d{6}(?!\d)/.exec(text) ?? []
  return code ?? text.replace(/\D/g, '').slice(0, 6)
}

export const WRONG_PHONE = '请输入正确手机号'

export const isPhoneNumber = (text: string) => /^1[2-9]\d{9}$/.test(text)
