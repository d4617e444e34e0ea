import type { UserInfo } from '../../tools/session'
import type { Path } from '../path'

/** Documents of the static host by type; "subjectInfo" has the subjects and their chapters. */
export interface BaseInfo {
  list: { type: string; url: string }[]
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

// Learner pages of old
/** The text of an audio item, formatted. */
export const getAudioInfo = '/studentApi.html?getInfo' as Path<string>
export const getPlanClassesWithLearning = '/studentApi.html?getPlanClassesWithLearning'
export const loadBaseInfo = '/studentApi.html?loadBaseInfo' as Path<BaseInfo>
export const RESOURCEDETAIL = '/studentApi/share.html?resourceDetail'
export const changeOrg = '/auth/stu/user/changeOrg' as Path<UserInfo>
