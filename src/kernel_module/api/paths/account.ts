import type { UserInfo } from '../../tools/calls/session'
import type { Path } from '../path'

/** Documents of the static host by type; "subjectInfo" has the subjects and their chapters. */
export interface BaseInfo {
  list: { type: string; url: string }[]
}

/** A learner's own record. Regions are ids, with their names beside them. */
export interface StudentProfile {
  id: string
  nickName?: string
  photo?: string
  telphone?: string
  /** 0: a man, 1: a woman */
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
  /** of a video, in place of an address */
  vid?: string
}

/** What a package of learning material holds. */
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
export const checkMobileSmsCode = '/b/student/studentApi/checkMobileSmsCode' as Path<boolean>
export const validatePass = '/b/student/studentApi/validatePass'
export const webResign = '/b/student/studentApi/webResign'
export const GETUSERINFO = '/student/getCurStu' as Path<UserInfo>

export const getStudentById = '/b/student/student/getById' as Path<StudentProfile>
export const changeMsg = '/b/student/studentApi/changeMsg'
export const modifyUserPhoto = '/student/modifyUserInfo' as Path<{ url: string }>

// Learner pages of old
/** The text of an audio item, formatted. */
export const getAudioInfo = '/studentApi.html?getInfo' as Path<string>
export const getPlanClassesWithLearning = '/studentApi.html?getPlanClassesWithLearning'
export const loadBaseInfo = '/studentApi.html?loadBaseInfo' as Path<BaseInfo>
export const RESOURCEDETAIL = '/studentApi/share.html?resourceDetail' as Path<
  ResourceContents | { data?: ResourceContents }
>
export const changeOrg = '/auth/stu/user/changeOrg' as Path<UserInfo>
