import { boardsOf } from './boards'
import { id } from './ids'
import type { Org } from './orgs'

export interface Account {
  id: string
  telphone: string
  nickName: string
  stuName: string
  photo: string
  password: string
  /** Codes of the organisations it belongs to. */
  orgs: string[]
  /** Has classes already; an account made just now has none. */
  isEnrolled?: boolean
  staff?: boolean
}

/** A person as one organisation knows them. What they change is changed here, or kept with `kept`. */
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
  sex: string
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
  isTrial: string
  isTeacher: boolean
  teacher: boolean
  anonymous?: boolean
  registered: boolean
  isEnrolled: boolean
}

export const makeAccounts = (): Account[] => [
  {
    id: id('user', 1),
    telphone: '13800000001',
    nickName: '晚风有信',
    stuName: '林知夏',
    photo: '/cdn/data/img/avatar/linzhixia.png',
    password: '123456',
    orgs: ['zhixing', 'chenghu'],
    isEnrolled: true,
  },
  {
    id: id('user', 2),
    telphone: '13800000002',
    nickName: '早起的阿泽',
    stuName: '沈泽川',
    photo: '/cdn/data/img/avatar/shenzechuan.png',
    password: '123456',
    orgs: ['zhixing'],
    isEnrolled: true,
  },
  {
    id: id('user', 9),
    telphone: '13800000009',
    nickName: '苏老师',
    stuName: '苏听澜',
    photo: '/cdn/data/img/avatar/teacher-sutinglan.png',
    password: '123456',
    orgs: ['zhixing'],
    isEnrolled: true,
    staff: true,
  },
]

/** Someone who signs in with a number nobody has used before gets an account, as the login page promises. */
export const newAccount = (telphone: string, org: string): Account => ({
  id: id(`user${telphone.slice(0, 3)}`, Number(telphone.slice(3))),
  telphone,
  nickName: `学员${telphone.slice(-4)}`,
  stuName: '',
  photo: '',
  password: '123456',
  orgs: [org],
})

const consultantOf = ({ ocode }: Org) => id(`teacher${ocode}`, 1)

export function makeUser(account: Account, org: Org, orgs: Org[]): User {
  return {
    ...personIn(org),
    id: account.id,
    stuId: account.id,
    onlyId: account.id,
    studentInfoId: account.id,
    telphone: account.telphone,
    nickName: account.nickName,
    stuName: account.stuName,
    userName: account.stuName,
    photo: account.photo,
    busOptions: orgs
      .filter(({ ocode }) => account.orgs.includes(ocode))
      .map(({ oid, ocode, shortName }) => ({ oid, ocode, shortOrgName: shortName })),
    isTeacher: !!account.staff,
    teacher: !!account.staff,
    registered: true,
    isEnrolled: !!account.isEnrolled,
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
  sex: '',
  province: '',
  ocode: org.ocode,
  licenseCode: org.ocode,
  oid: org.oid,
  oname: org.oname,
  sid: boardsOf(org)[0].id,
  shortOrgName: org.shortName,
  orgShortName: org.shortName,
  orgLogo: org.logo,
  handleUserId: consultantOf(org),
  studentHandleUserId: consultantOf(org),
  virtualHandleUserId: '',
  recommendId: '',
  busOptions: [],
  openId: '',
  unionId: '',
  isTrial: '0',
  isTeacher: false,
  teacher: false,
  registered: false,
  isEnrolled: false,
})
