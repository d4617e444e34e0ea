const WRONG = '请输入正确的身份证号码'
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECKS = '10X98765432'

/** Whether a text like "yyyyMMdd" is a real day, and not in the future. */
function isPastDay(text: string): boolean {
  const day = `${text.slice(0, 4)}-${text.slice(4, 6)}-${text.slice(6)}`
  const date = new Date(`${day}T00:00:00Z`)
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day) && date.getTime() <= Date.now()
}

/** Checks the number of an identity card. Returns the error text if it is invalid. */
export function cardid(number: string): [isValid: boolean, message: string] {
  const digits = number.toUpperCase()
  const sum = WEIGHTS.reduce((total, weight, at) => total + weight * Number(digits[at]), 0)
  const isValid =
    /^[1-9]\d{16}[\dX]$/.test(digits) && isPastDay(digits.slice(6, 14)) && CHECKS[sum % 11] === digits[17]
  return isValid ? [true, ''] : [false, WRONG]
}
