/** A positive amount of yuan with at most two decimals, as typed by a person. */
const AMOUNT = /^(?:0|[1-9]\d*)(?:\.\d{1,2})?$/
const ZERO = /^[0.]*$/

/** BigInt keeps long amounts exact. */
function centsOf(amount: string): bigint {
  const [, whole, decimals = ''] = /^(\d+)(?:\.(\d*))?$/.exec(amount) ?? []
  return whole ? BigInt(whole + decimals.slice(0, 2).padEnd(2, '0')) : 0n
}

/** Why the learner can't withdraw this amount; undefined if they can. */
export function refusalOf(amount: string, available = ''): string | undefined {
  if (!amount) return '提现金额不能为空'
  if (!AMOUNT.test(amount) || ZERO.test(amount)) return '提现金额为正数且保留两位小数'
  if (centsOf(amount) > centsOf(available)) return '提现金额不能大于可提现金额'
  return undefined
}
