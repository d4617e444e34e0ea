import type { UserInfo } from '../../tools/calls/session'
import type { Flag } from '../../utils/util'
import type { Path } from '../path'

/** Documents on the static host, by type. "subjectInfo" contains the subjects and their chapters. */
export interface BaseInfo {
  list: { type: string; url: string }[]
}

/** The learner's own record. `province`, `city` and `county` are ids. */
export interface StudentProfile {
  id: string
  nickName?: string
  photo?: string
  telphone?: string
  /** 0: male, 1: female */
  sex?: number
  birthday?: string
  province?: string
  city?: string
  county?: string
  provinceName?: string
  cityName?: string
  countyName?: string
}

export interface ResourceItem {
  id: string
  title: string
  url?: string
  /** for videos, instead of `url` */
  vid?: string
}

/** The contents of a package of learning material. */
export interface ResourceContents {
  docList?: ResourceItem[]
  examList?: ResourceItem[]
  pdfList?: ResourceItem[]
  videoList?: ResourceItem[]
}

// Sign-in
export const LOGIN = '/auth/oauth/token'
export const sendPhoneCode = '/auth/sms/sendLoginSmsCode'
export const getAuthuser = '/auth/stu/user' as Path<UserInfo>

// Student accounts
export const UPDATEUSERINFO = '/b/student/stu/student/getWxUserInfo'
export const checkMobileSmsCode = '/b/student/studentApi/checkMobileSmsCode' as Path<Flag>
export const validatePass = '/b/student/studentApi/validatePass'
export const webResign = '/b/student/studentApi/webResign' as Path<Flag>
export const GETUSERINFO = '/student/getCurStu' as Path<UserInfo>

export const getStudentById = '/b/student/student/getById' as Path<StudentProfile>
export const changeMsg = '/b/student/studentApi/changeMsg'
export const modifyUserPhoto = '/student/modifyUserInfo' as Path<{ url: string }>

// Older endpoints
/** The text of an audio item, as HTML. */
export const getAudioInfo = '/studentApi.html?getInfo' as Path<string>
export const getPlanClassesWithLearning = '/studentApi.html?getPlanClassesWithLearning'
export const loadBaseInfo = '/studentApi.html?loadBaseInfo' as Path<BaseInfo>
export const RESOURCEDETAIL = '/studentApi/share.html?resourceDetail' as Path<
  ResourceContents | { data?: ResourceContents }
>
export const changeOrg = '/auth/stu/user/changeOrg' as Path<UserInfo>
