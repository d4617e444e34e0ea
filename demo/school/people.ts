import { picture } from '../static/pictures'
import { boardsOf } from './boards'
import { id } from './ids'
import type { Org } from './orgs'
import { learners } from './people/learners'
import type { LearnerSeed, Sex } from './people/seeds'
import { teacherSeeds } from './people/teachers'

export type { Sex } from './people/seeds'

/** A person who can sign in, independent of the school. */
export interface Account {
  id: string
  telphone: string
  nickName: string
  stuName: string
  sex?: Sex
  photo: string
  password: string
  /** Codes of the schools that the person belongs to. */
  orgs: string[]
  staff?: boolean
  openId?: string
}

/** A person's record at one school. Changes go here, or into `kept` data. */
export interface User {
  id: string
  stuId: string
  onlyId: string
  studentInfoId: string
  telphone: string
  nickName: string
  stuName: string
  userName: string
  photo: string
  email: string
  sex?: Sex
  province: string
  ocode: string
  licenseCode: string
  oid: string
  oname: string
  sid: string
  shortOrgName: string
  orgShortName: string
  orgLogo: string
  handleUserId: string
  studentHandleUserId: string
  virtualHandleUserId: string
  recommendId: string
  busOptions: { oid: string; ocode: string; shortOrgName: string }[]
  openId: string
  unionId: string
  isTeacher: boolean
  teacher: boolean
  anonymous?: boolean
  registered: boolean
}

export const nameOf = ({ stuName, nickName }: Pick<User, 'stuName' | 'nickName'>) => stuName || nickName

/** False for visitors and new accounts, who haven't attended any lesson or exam yet. */
export const hasPast = ({ stuName }: User) => !!stuName

/** The documented accounts for trying out the app. */
export const isKnownAccount = ({ telphone }: User) => learners.some((seed) => seed.telphone === telphone)

export const teacherId = (ocode: string, at: number) => id(`teacher${ocode}`, at + 1)

/** Teachers without a number in their record get one from their position in the list. */
export const teacherPhone = (ocode: string, at: number) =>
  teacherSeeds[ocode][at].telphone ?? String(13800000901 + Object.keys(teacherSeeds).indexOf(ocode) * 30 + at)

export const portrait = (
  { name, sex }: { name: string; sex: Sex },
  role: 'learner' | 'teacher' = 'learner',
) => picture('portrait', sex, role, name)

const PASSWORD = '123456'

const learnerAccount = (
  { name, nickName, sex, telphone, orgs, isKnownInWechat }: LearnerSeed,
  at: number,
): Account => ({
  id: id('user', at + 1),
  openId: isKnownInWechat ? `openid-${id('user', at + 1)}` : '',
  telphone: telphone ?? String(13800000101 + at),
  nickName,
  stuName: name,
  sex,
  photo: portrait({ name, sex }),
  password: PASSWORD,
  orgs: orgs ?? ['zhixing'],
})

const teacherAccounts = () =>
  Object.entries(teacherSeeds).flatMap(([ocode, seeds]) =>
    seeds.map(({ name, sex }, at): Account => ({
      id: teacherId(ocode, at),
      telphone: teacherPhone(ocode, at),
      nickName: `${name[0]}老师`,
      stuName: name,
      sex,
      photo: portrait({ name, sex }, 'teacher'),
      password: PASSWORD,
      orgs: [ocode],
      staff: true,
    })),
  )

export const makeAccounts = () => [...learners.map(learnerAccount), ...teacherAccounts()]

/** Which teachers advise a learner: on classes, online, and the one who referred them. */
const CONSULTANTS = { studentHandleUserId: 1, virtualHandleUserId: 2, handleUserId: 0 }

/** New users whose number ends in 0000 have no nickname and three consultants. */
const isNameless = (telphone: string) => telphone.endsWith('0000')

/** Signing in with an unknown number creates an account. */
export const newAccount = (telphone: string, org: string): Account => ({
  id: id(`user${telphone.slice(0, 3)}`, Number(telphone.slice(3))),
  telphone,
  nickName: isNameless(telphone) ? '' : `学员${telphone.slice(-4)}`,
  stuName: '',
  photo: '',
  password: PASSWORD,
  orgs: [org],
})

export function makeUser(account: Account, org: Org, orgs: Org[]): User {
  const advised = Object.entries(CONSULTANTS).map(([field, at]) => [field, teacherId(org.ocode, at)])
  return {
    ...personIn(org),
    ...(isNameless(account.telphone) && Object.fromEntries(advised)),
    id: account.id,
    stuId: account.id,
    onlyId: account.id,
    studentInfoId: id(`student${account.id}`, 1),
    telphone: account.telphone,
    nickName: account.nickName,
    stuName: account.stuName,
    userName: account.stuName,
    sex: account.sex,
    photo: account.photo,
    openId: account.openId ?? '',
    isTeacher: !!account.staff,
    teacher: !!account.staff,
    registered: true,
    /** A getter, because the person can join another school. */
    get busOptions() {
      return orgs
        .filter(({ ocode }) => account.orgs.includes(ocode))
        .map(({ oid, ocode, shortName }) => ({ oid, ocode, shortOrgName: shortName }))
    },
  }
}

export function makeVisitor(name: string, org: Org): User {
  const own = id(`visitor${name}`, 1)
  return {
    ...personIn(org),
    id: own,
    stuId: own,
    onlyId: own,
    studentInfoId: own,
    nickName: '游客',
    anonymous: true,
  }
}

const personIn = (org: Org): User => ({
  id: '',
  stuId: '',
  onlyId: '',
  studentInfoId: '',
  telphone: '',
  nickName: '',
  stuName: '',
  userName: '',
  photo: '',
  email: '',
  province: '',
  ocode: org.ocode,
  licenseCode: org.ocode,
  oid: org.oid,
  oname: org.oname,
  sid: boardsOf(org)[0].id,
  shortOrgName: org.shortName,
  orgShortName: org.shortName,
  orgLogo: org.logo,
  handleUserId: teacherId(org.ocode, 0),
  studentHandleUserId: teacherId(org.ocode, 0),
  virtualHandleUserId: '',
  recommendId: '',
  busOptions: [],
  openId: '',
  unionId: '',
  isTeacher: false,
  teacher: false,
  registered: false,
})
