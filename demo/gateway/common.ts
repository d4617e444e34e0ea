/*
 * Serves shared lookups such as dictionaries and keyword rules, and collects consultation requests
 * per school, each with the time it came in.
 */
import { gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { dicts } from '../school/dicts'
import type { School } from '../school/school'
import { now } from '../school/time'

const consultations = kept((_school: School): unknown[] => [])

export default gateway({
  insertBak: () => null,

  'getDict/:type': ({ params }) => dicts[params.type] ?? {},
  '/b/base/dict/parent/:type': ({ params }) => dicts[params.type] ?? {},
  dictSalary: () => dicts.salary,

  consultingInformation: ({ body, school }) => {
    consultations(school).push({ ...body, createTime: now() })
    return null
  },
  // Each rule is a regular expression. The first allows up to two characters between 加 and 微信; the
  // last matches eleven digits in a row.
  getKeywordFilterRules: () => [{ rule: '加.{0,2}微信' }, { rule: '代考|包过' }, { rule: '[0-9]{11}' }],
})
