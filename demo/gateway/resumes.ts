/** Learners' résumés. */
import dayjs from 'dayjs'
import { globel } from '../../src/kernel_module/api/globel'
import type { BasicInformation } from '../../src/kernel_module/api/paths'
import { type Call, gateway, type Handler } from '../lib/gateway'
import { id } from '../school/ids'
import type { User } from '../school/people'
import { now } from '../school/time'
import { expectationOf } from './careers/applications'
import { type Resume, resumeOf } from './resumes/resumes'

/**
 * Counts completed years: for a birth date of 2000-05-10, the age is 23 on 2024-05-09 and 24 a day
 * later.
 */
const ageOf = ({ birthDate }: BasicInformation) => (birthDate ? dayjs(now()).diff(birthDate, 'year') : '')

/** Adds the age, which isn't stored. */
const basicOf = (user: User) => {
  const { basic } = resumeOf(user)
  return basic && { ...basic, age: ageOf(basic) }
}

/** Updates the fields in the request, except for the id. */
function changed<Entry extends object>(entry: Entry, { json }: Call): null {
  // Writes into the stored entry itself, so fields that the request leaves out keep their values.
  // The null is the endpoint's answer.
  const { id: _, ...fields } = json<Record<string, unknown>>()
  Object.assign(entry, fields)
  return null
}

/**
 * Shared by all lists and users, and raised before use: the first new entry gets 101.
 */
let count = 100

/** The endpoints for one list of a résumé, such as education. */
function entries(
  path: string,
  list: keyof Omit<Resume, 'basic'>,
): Record<`${'GET' | 'POST'} /${string}`, Handler> {
  // Returns the résumé's own array, not a copy; the endpoints below rely on that when they insert
  // and delete.
  const listOf = ({ user }: Call) => resumeOf(user)[list] as { id: string }[]
  const named = (call: Call) =>
    listOf(call).find((entry) => entry.id === call.params.id) ?? call.fail(0, '记录不存在')

  return {
    [`GET ${path}/:id`]: named,
    // The new id survives `changed`, which ignores an id in the request. The entry goes to the
    // front of the list.
    [`POST ${path}`]: (call: Call) => {
      const entry = { id: id(list, ++count) }
      changed(entry, call)
      listOf(call).unshift(entry)
      return null
    },
    [`POST ${path}/:id/update`]: (call: Call) => changed(named(call), call),
    // The request is an array of ids. The list is emptied and refilled in place, so the résumé
    // keeps its array: deleting b and x from a, b, c leaves a, c.
    [`POST ${path}/delete`]: (call: Call) => {
      const gone = call.json<string[]>()
      const list = listOf(call)
      list.splice(0, list.length, ...list.filter((entry) => !gone.includes(entry.id)))
      return null
    },
  }
}

export default gateway({
  preview: ({ user }) => {
    const { education, work, training } = resumeOf(user)
    const basic = basicOf(user)
    const { city, stationTag } = expectationOf(user)
    return {
      baseInfoVo: basic,
      expectationVo: { city, stationTag },
      stuEducationInfoVoList: education,
      stuWorkInfoVoList: work,
      stuTrainInfoList: training,
      introduce: basic?.introduce,
    }
  },
  'GET basicInfor': ({ user }) => basicOf(user),
  'POST basicInfor': (call) => {
    // Replaces earlier basic information as a whole, under a new id. It can be stored before it is
    // filled, as `changed` edits the same object.
    const basic = { id: id(`resume${call.user.id}`, ++count) }
    resumeOf(call.user).basic = basic
    return changed(basic, call)
  },
  'POST basicInfor/:id/update': (call) => {
    const { basic } = resumeOf(call.user)
    return changed(basic?.id === call.params.id ? basic : call.fail(0, '简历不存在'), call)
  },
  ...entries(globel.educationInfo, 'education'),
  ...entries(globel.resumeWorkInfo, 'work'),
  ...entries(globel.resumeTrainInfo, 'training'),
})
