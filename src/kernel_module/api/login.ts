import { getAppVersionCode, getSystemInfo, isNative } from '@/phone/device'
import { getClientId } from '@/phone/push'
import { setStorage } from '@/phone/storage'
import { pause } from '@/phone/timing'
import { appInfo, setOrgCode } from '../common/appInfo'
import type { NavigationItem } from '../store/types'
import { $ajax } from '../tools/calls/ajax'
import { clientHeaders, VISITOR_GRANT } from '../tools/calls/callRules'
import { currentUser, inSession, session, type UserInfo } from '../tools/calls/session'
import { getAction, postAction, postJson, underOverlay } from './api'
import { globel } from './globel'

/** What the login form knows. Without a password it is a login by verification code. */
export interface Credentials {
  telphone: string
  pass?: string
  smsCode?: string
  /** The organisation's code, under whichever name it came; the first one counts. */
  licenseCode?: string
  ocode?: string
  orgCode?: string
}

export interface LoginResponse {
  access_token: string
  refresh_token?: string
  /** The account, and the same person in the chosen organisation. */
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

/** Calls before a session say nothing of a user or an organisation, and nobody waits for them. */
const beforeSession = { withoutOrg: true, withoutToken: true }

const READINGS = 3
const NEXT_READING = 600

/** The push service may still be registering this phone; a login waits for its name, but not for long. A browser has none. */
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

/** Fields without a value are not sent; `logout` only tells the login page why it opened. */
export function loginByWexin(fields: object): Promise<LoginResponse> {
  const given = Object.entries(fields).filter(([key, value]) => value && key !== 'logout')
  const { licenseCode, ...rest } = Object.fromEntries(given) as { licenseCode?: string }
  const org = licenseCode && { licenseCode, ocode: licenseCode }
  return underOverlay(requestToken({ ...rest, ...org, appId: appInfo.appId, grant_type: 'stu_mp' }))
}

/** A visitor's session. */
export const loginByAnonymous = (fields?: object): Promise<LoginResponse> =>
  requestToken({ ...fields, grant_type: VISITOR_GRANT })

export const sendPhoneCode = (data: { mobile: string }) =>
  postAction(globel.sendPhoneCode, data, { withoutToken: true })

/** Anything but an empty answer means that the account is there. */
export const webResign = (data: Registration) => postJson(globel.webResign, data, { withoutToken: true })

/** The same account in another of its organisations; not every answer carries a token. */
export const switchCard = (
  { oid, handleUserId }: { oid: string; handleUserId?: string },
  options?: { isSilent: boolean },
) => postAction(globel.changeOrg, { oid, handleUserId }, options)

export const getUserInfo = () => postAction(globel.GETUSERINFO)

/** Loads the user's record and keeps it as that of the session, with the token that the session has. */
export async function getAuthUserInfo(): Promise<UserInfo> {
  const answer = (await inSession(getAction(globel.getAuthuser))) ?? {}
  const { access_token = answer.access_token } = currentUser()
  const user = { ...answer, access_token, sid: answer.sid ?? '' }
  session.SET_USERIFNO(user)
  session.SET_LOGIN_USERIFNO(user)
  session.SET_LOGIN_TYPE('')
  setStorage('hasUserInfoPermission', false)
  setStorage('dictMap', {})
  return user
}

/** The version that the gateway publishes, bare or in a record; a build beyond it is in review. */
export async function getSystemVersion(): Promise<number | string> {
  const data = { appId: appInfo.appId }
  const answer = await $ajax.get<number | string>({
    url: globel.GETAPPCHECKSTATUSVERSION,
    data,
    ...beforeSession,
  })
  const { version = answer } = Object(answer) as { version?: number | string }
  return version
}

/** The newest version of the app for this kind of phone. */
export const checkUpdate = async (phoneType: string) =>
  $ajax.postJson({
    url: globel.getAppVersion,
    data: { phoneType, version: await getAppVersionCode() },
    ...beforeSession,
  })

/** How the organisation names its tabs. Without an answer it names none. */
export const getTabBar = () =>
  getAction(globel.getMatNavigation).then(
    (tabs) => tabs ?? [],
    (): NavigationItem[] => [],
  )

export const getAstrictModuleList = () => getAction(globel.getAstrictModuleList)

export const getOrgInfo = (data: { ocode?: string }) =>
  getAction(globel.getSysOrgInfo, data, { isSilent: true })

/** The user's open id for a one-time code of WeChat; the empty text when there is none to be had. */
export const setOpenId = (data: { code: string }) =>
  postAction(globel.MODIFYWEIXINUSERINFO, data).then(
    // An account without one is answered by an empty record.
    (openId) => (typeof openId === 'string' ? openId : ''),
    () => '',
  )
