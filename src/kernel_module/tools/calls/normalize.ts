import { formatTime } from '../../utils/util/schoolTime'

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Fields with ids: "id", "sid", "classesId", "relationIds", "subjectIdList" … */
const ID_FIELD = /^[a-z]?ids?$|Ids?(List)?$/

const toText = (value: unknown): unknown => (typeof value === 'number' ? String(value) : value)

/** "createTime", "birthday", "punchDays" … Other fields may have the same text because somebody typed it. */
const TIME_FIELD = /(?:time|date|day)s?$/i

/** "2026-12-28T11:30:00.000Z", "2026-12-28T19:30:00+08:00", "2026-12-28T19:30:00" */
const ISO_TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d(?::\d\d(?:\.\d+)?)?(?:Z|[+-]\d\d:?\d\d)?$/

const toSchoolTime = (value: unknown): unknown =>
  typeof value === 'string' && ISO_TIME.test(value) ? formatTime(value) || value : value

/**
 * Different backends send the same thing in different ways. In everything that arrives,
 * - ids become text, because the app compares them with ids from URLs and from other responses.
 * - times become the school's local time, "2026-12-28 19:30:00", because pages show parts of it.
 * - fields that are `null` are dropped, so that their types only need `?`, and so are empty records in lists. Lists of
 *   plain values keep their nulls: a position can have a meaning.
 */
export function normalize<T>(answer: T): T
export function normalize(answer: unknown): unknown {
  if (Array.isArray(answer)) {
    const isPlain = answer.some((element) => element !== null && !isRecord(element))
    return (isPlain ? answer : answer.filter(isRecord)).map((element) => normalize(element))
  }
  if (!isRecord(answer)) return answer
  const given = Object.entries(answer).filter(([, value]) => value !== null)
  return Object.fromEntries(given.map(([name, value]) => [name, normalizeField(name, value)]))
}

function normalizeField(name: string, value: unknown): unknown {
  const normal = normalize(value)
  const convert = ID_FIELD.test(name) ? toText : TIME_FIELD.test(name) && toSchoolTime
  if (!convert) return normal
  return Array.isArray(normal) ? normal.map(convert) : convert(normal)
}
