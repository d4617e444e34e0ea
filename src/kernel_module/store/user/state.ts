import { reactive, type UnwrapNestedRefs } from 'vue'
import { forgetPassword } from '@/phone/secure'
import { log } from '../../tools/log'
import { validatenull } from '../../utils/util'
import { persistent } from '../persistent'
import type { LastRoute, UserInfo } from '../types'

/** How the user came in last: by phone number (empty) or by way of WeChat. */
export type LoginType = '' | 'weixin'

/** Whoever has shared a punch theme is credited as long as the app runs. */
const withoutSharer = ({ shareStuId: _shareStuId, ...user }: UserInfo): UserInfo => user

const fields = () => ({
  /** Somebody with a phone number is signed in; a visitor is not. */
  hasLogin: persistent('hasLogin', false),
  userInfo: persistent('userInfo', {}, withoutSharer),
  /** The last login, to repeat it in another organisation. */
  loginUserInfo: persistent('loginUserInfo', {}, withoutSharer),
  loginType: persistent('loginType', ''),
  /** "0" is the learner, "2" a teacher, "1" and "3" other staff. */
  currentIdentity: persistent('currentIdentity', '0'),
  orgInfo: persistent('orgInfo', {}),
  tabBar: persistent('tabBar', []),
  tabBarConfig: persistent('tabBarConfig', []),
  astrictModuleList: persistent('astrictModuleList', []),
  teacherInfo: persistent('teacherInfo', {}),
  curPlanclasses: persistent('curPlanclasses', {}),
  memberInfo: persistent('memberInfo', {}),
  /** Membership for reading. */
  studyVip: persistent('studyVip', {}),
  /** The hosted messaging client is signed in and ready. */
  imHasLogin: false,
  /** Another phone of the same user has taken messaging over. */
  isImElsewhere: false,
  tabIndex: 0 as number | string,
  isHomeLoaded: false,
  lastRouteInfo: {} as LastRoute,
})

export type UserState = UnwrapNestedRefs<ReturnType<typeof fields>>

export function createUserState() {
  const state: UserState = reactive(fields())
  /** Everything as the phone's storage has it now. */
  const $reset = () => void Object.assign(state, fields())
  return { state, $reset }
}

/** What a login form adds to the user's record, and no record may keep. */
interface Secrets {
  pass?: string
  smsCode?: string
}

/** The gateway's answers name the same things differently. */
function normalised(record: (UserInfo & Secrets) | null | undefined): UserInfo {
  if (validatenull(record)) return {}
  const { pass: _pass, smsCode: _smsCode, ...user } = record
  return {
    ...user,
    photo: user.photo ?? '',
    nickName: user.nickName ?? '',
    telphone: user.mobile || user.telphone || '',
    ocode: user.ocode || user.licenseCode,
    token: user.access_token,
  }
}

export function userMutations(state: UserState) {
  const set =
    <Key extends keyof UserState>(key: Key) =>
    (value: UserState[Key]): void => {
      state[key] = value
    }

  function SET_USERIFNO(record?: UserInfo & Secrets): void {
    const user = normalised(record)
    state.hasLogin = !!user.telphone
    state.userInfo = user
  }

  /** A password is of use only to the login that is remembered. */
  function SET_LOGIN_USERIFNO(record?: UserInfo & Secrets): void {
    const { telphone } = state.loginUserInfo
    state.loginUserInfo = normalised(record)
    if (!telphone || telphone === state.loginUserInfo.telphone) return
    forgetPassword(telphone).catch((error) => log.warn('password not removed', error))
  }

  const SET_IM_LOGIN = (imHasLogin: boolean, isImElsewhere = false) =>
    void Object.assign(state, { imHasLogin, isImElsewhere })

  return {
    SET_USERIFNO,
    SET_IM_LOGIN,
    SET_LOGIN_USERIFNO,
    SET_HAS_LOGIN: set('hasLogin'),
    SET_LOGIN_TYPE: set('loginType'),
    SET_currentIdentity: set('currentIdentity'),
    SET_ORGINFO: set('orgInfo'),
    SET_TAB_BAR: set('tabBar'),
    SET_TABBAR_CONFIG: set('tabBarConfig'),
    SET_TABBAR_INDEX: set('tabIndex'),
    SET_ASTRICT_MODULE_LIST: set('astrictModuleList'),
    SET_CUR_TEACHERINFO: set('teacherInfo'),
    SET_CUR_PLANCLASS: set('curPlanclasses'),
    SET_MEMBERINFO_TYPE: set('memberInfo'),
    SET_STUDYVIP_TYPE: set('studyVip'),
    SET_isHomeLoaded: set('isHomeLoaded'),
    SET_LAST_ROUTE: set('lastRouteInfo'),
  }
}

export type UserMutations = ReturnType<typeof userMutations>
