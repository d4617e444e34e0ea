import { getAppVersionCode, getSystemInfo, isNative } from '@/phone/device'
import { getClientId } from '@/phone/push'
import { setStorage } from '@/phone/storage'
import { pause } from '@/phone/timing'
import { appInfo, setOrgCode } from '../common/appInfo'
import type { NavigationItem } from '../store/types'
import { $ajax } from '../tools/calls/ajax'
import { clientHeaders, VISITOR_GRANT } from '../tools/calls/callRules'
import { withKnown, currentUser, inSession, session, type UserInfo } from '../tools/calls/session'
import { isNo } from '../utils/util'
import { getAction, postAction, postJson, underOverlay } from './api'
import { globel } from './globel'

/** The fields of the login form. Without a password, the user signs in with a verification code. */
export interface Credentials {
  telphone: string
  pass?: string
  smsCode?: string
  /** the organisation's code, from one of three sources: the first that is set counts */
  licenseCode?: string
  ocode?: string
  orgCode?: string
}

export interface LoginResponse {
  access_token: string
  refresh_token?: string
  /** the account, and its profile in the chosen organisation */
  user: UserInfo
  student: UserInfo
}

export interface Registration {
  nickName: string
  telphone: string
  pass: string
  code: string
  ocode?: string
}

/** Requests before there is a session name neither a user nor an organisation. */
const beforeSession = { withoutOrg: true, withoutToken: true }

const READINGS = 3
const NEXT_READING = 600

/**
 * A login waits briefly for the push service's client id, as the phone may still be registering. Browsers have none.
 */
async function pushClientId(): Promise<string> {
  for (let reading = 1; isNative() && reading < READINGS; reading++) {
    const clientId = getClientId()
    if (clientId) return clientId
    await pause(NEXT_READING)
  }
  return getClientId()
}

function requestToken(data: object): Promise<LoginResponse> {
  return $ajax.post({ url: globel.LOGIN, data, header: clientHeaders(), withoutToken: true })
}

export async function loginVrd({ telphone, pass, smsCode, licenseCode, ocode, orgCode }: Credentials) {
  const [clientId, { platform: os, brand }] = await Promise.all([pushClientId(), getSystemInfo()])
  const grant = pass
    ? {
        username: telphone,
        password: pass,
        code: smsCode ?? '',
        grant_type: 'stu_app_password',
        appId: appInfo.appId,
      }
    : { mobile: telphone, code: smsCode, grant_type: 'stu_app_sms' }
  const org = licenseCode || ocode || orgCode || undefined
  const answer = await underOverlay(requestToken({ ...grant, os, brand, clientId, orgCode: org }))
  if (orgCode) setOrgCode(orgCode)
  return answer
}

/** Empty fields are not sent. `logout` only tells the login page why it opened. */
export function loginByWexin(fields: object): Promise<LoginResponse> {
  const given = Object.entries(fields).filter(([key, value]) => value && key !== 'logout')
  const { licenseCode, ...rest } = Object.fromEntries(given) as { licenseCode?: string }
  const org = licenseCode && { licenseCode, ocode: licenseCode }
  return underOverlay(requestToken({ ...rest, ...org, appId: appInfo.appId, grant_type: 'stu_mp' }))
}

/** Starts a visitor's session. */
export const loginByAnonymous = (fields?: object): Promise<LoginResponse> =>
  requestToken({ ...fields, grant_type: VISITOR_GRANT })

export const sendPhoneCode = (data: { mobile: string }) =>
  postAction(globel.sendPhoneCode, data, { withoutToken: true })

/** Whether the account was made. Any response that isn't empty means yes, except the forms of "no". */
export async function webResign(data: Registration): Promise<boolean> {
  const answer = await postJson(globel.webResign, data, { withoutToken: true })
  return !!answer && !isNo(answer)
}

/** Switches the account to another of its organisations. Not every response contains a token. */
export const switchCard = (
  { oid, handleUserId }: { oid: string; handleUserId?: string },
  options?: { isSilent: boolean },
) => postAction(globel.changeOrg, { oid, handleUserId }, options)

export const getUserInfo = () => postAction(globel.GETUSERINFO)

/** Loads the user's record and stores it in the session, which keeps its token. */
export async function getAuthUserInfo(): Promise<UserInfo> {
  const answer = await inSession(getAction(globel.getAuthuser))
  const { access_token } = currentUser()
  const user = { ...withKnown(answer, currentUser()), access_token }
  session.SET_USERIFNO(user)
  session.SET_LOGIN_USERIFNO(user)
  session.SET_LOGIN_TYPE('')
  setStorage('hasUserInfoPermission', false)
  setStorage('dictMap', {})
  return user
}

/** The version that the gateway publishes, as a value or in a record. A build with a higher version is in review. */
export async function getSystemVersion(): Promise<number | string> {
  const data = { appId: appInfo.appId }
  const answer = await $ajax.get<number | string>({
    url: globel.GETAPPCHECKSTATUSVERSION,
    data,
    ...beforeSession,
    isSilent: true,
  })
  const { version = answer } = Object(answer) as { version?: number | string }
  return version
}

/** The newest version of the app for this kind of phone. No session needed. */
export const checkUpdate = async (phoneType: string) =>
  $ajax.postJson({
    url: globel.getAppVersion,
    data: { phoneType, version: await getAppVersionCode() },
    ...beforeSession,
  })

/** The organisation's own tab names; none if the request fails. */
export const getTabBar = () =>
  getAction(globel.getMatNavigation).then(
    (tabs) => tabs ?? [],
    (): NavigationItem[] => [],
  )

export const getAstrictModuleList = () => getAction(globel.getAstrictModuleList)

export const getOrgInfo = (data: { ocode?: string }) =>
  getAction(globel.getSysOrgInfo, data, { isSilent: true })

/** Exchanges a one-time code from WeChat for the user's open id. Resolves to an empty string if there is none. */
export const setOpenId = (data: { code: string }) =>
  postAction(globel.MODIFYWEIXINUSERINFO, data).then(
    // The response for an account without an open id is an empty record.
    (openId) => (typeof openId === 'string' ? openId : ''),
    () => '',
  )
