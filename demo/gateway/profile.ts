/** Users' profiles and their feedback. */
import type { StudentProfile } from '../../src/kernel_module/api/paths'
import { gateway } from '../lib/gateway'
import { kept } from '../lib/state'
import { areas } from '../school/areas'
import type { User } from '../school/people'
import type { School } from '../school/school'
import { now } from '../school/time'
import { keepUpload } from '../school/uploads'

/**
 * What a profile holds beyond the user's account. The omitted fields live on the user, and
 * getStudentById puts the two together.
 */
type Told = Omit<StudentProfile, 'id' | 'nickName' | 'photo' | 'telphone' | 'sex'>

/** New users have an empty profile. */
const profileOf = kept((user: User): Told => {
  // A missing `stuName` marks a new user. changeMsg writes into the object returned here, so later
  // calls have to get the same one.
  if (!user.stuName) return {}
  // Goes down from the first province, so that city and county belong to it.
  const [province] = areas
  const [city] = province.children
  const [county] = city.children
  return {
    birthday: '1999-08-16 00:00:00',
    province: province.id,
    provinceName: province.areaName,
    city: city.id,
    cityName: city.areaName,
    county: county.id,
    countyName: county.areaName,
  }
})

const adviceIn = kept((_school: School): object[] => [])

export default gateway({
  MODIFYUSERINFO: ({ user, body, school, fail }) => {
    // Trimming serves only this check. The name is stored as it was sent.
    if (!body.nickName?.trim()) return fail(0, '昵称不能为空')
    school.change(user, { nickName: body.nickName })
    return null
  },
  modifyUserPhoto: (call) => {
    const { url } = keepUpload(call)
    call.school.change(call.user, { photo: url })
    return { url }
  },
  // The account's fields come after the profile and win over it. `sex` becomes 1 for 'woman' and 0
  // for other values, and stays unset if the user has none.
  getStudentById: ({ user }) => ({
    ...profileOf(user),
    id: user.id,
    nickName: user.nickName,
    photo: user.photo,
    telphone: user.telphone,
    sex: user.sex && Number(user.sex === 'woman'),
  }),
  changeMsg: ({ user, school, json }) => {
    const { id: _, nickName, photo, sex, ...told } = json<StudentProfile>()
    // `sex` is passed on only if it was sent, since 0 is a valid value that means 'man'.
    school.change(user, { nickName, photo, ...(sex !== undefined && { sex: sex ? 'woman' : 'man' }) })
    Object.assign(profileOf(user), told)
    return null
  },

  REXIPROCALADVICE: ({ user, body, school, fail }) => {
    if (!body.content) return fail(0, '请填写意见')
    adviceIn(school).push({ by: user.id, content: body.content, time: now() })
    return null
  },
})
