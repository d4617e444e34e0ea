/** Names by number of months. Other terms have no name. */
const TERMS: Record<string, { name: string; fee: string }> = {
  12: { name: '年度会员', fee: '年费' },
  3: { name: '季度会员', fee: '季费' },
  1: { name: '月度会员', fee: '月费' },
}

export const termOf = (months: number | string = '') => TERMS[Number(months)] ?? { name: '', fee: '' }
