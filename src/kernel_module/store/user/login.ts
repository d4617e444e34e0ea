import { forgetPassword, keepPassword, readPassword } from '@/phone/secure'
import * as service from '../../api/login'
import { Failure } from '../../tools/failure'
import { log } from '../../tools/log'
import { withKnown, inSession, sessionNumber, type UserInfo } from '../../tools/calls/session'
import { dedupe } from '../../tools/dedupe'
import { tokensOf, type UserEntry } from './entry'
import type { OrganisationLoads } from './organisation'
import type { UserMutations, UserState } from './state'

/** Fields of a shared link or a business card that say who shared what. */
export interface LinkFields {
  ocode?: string
  licenseCode?: string
  handleUserId?: string
  virtualHandleUserId?: string
  recommendId?: string
  regType?: string | number
  relationId?: string
  oid?: string
  sid?: string
  shareId?: string
}

export const noAutoLogin = () => new Failure('refused', '自动登录失败')

/** The fields of a link that are stored with the login. */
export function attribution({
  handleUserId,
  virtualHandleUserId,
  recommendId,
  regType,
  relationId,
}: LinkFields) {
  return { handleUserId, virtualHandleUserId, recommendId, regType, relationId }
}

/** Logins by phone number, and visitors' sessions. */
export function loginActions(
  state: UserState,
  mutations: UserMutations,
  { enter, knownAs, returning, takeOver }: UserEntry,
  { SetTabBar, AstrictModuleList, loadOrganisation }: OrganisationLoads,
) {
  async function LoginVrd(credentials: service.Credentials) {
    const answer = await service.loginVrd(credentials)
    const { telphone, pass } = credentials
    await (pass ? keepPassword(telphone, pass) : forgetPassword(telphone)).catch((error) =>
      log.warn('password not kept', error),
    )
    // Without a role in the response, the user is no longer a teacher.
    const user = { teacher: undefined, ...credentials, ...answer.user, ...tokensOf(answer) }
    enter(withKnown(user, knownAs(telphone)))
    await loadOrganisation()
    return answer
  }

  /** Starts a visitor's session. All requests that find no session wait for the same one. */
  const loginByAnonymous = dedupe(
    async (fields?: LinkFields) => {
      const answer = await inSession(service.loginByAnonymous(fields))
      takeOver({ ...answer.user, ...tokensOf(answer) })
      void SetTabBar()
      AstrictModuleList().catch(() => {})
      return answer
    },
    () => sessionNumber,
  )

  /**
   * Signs in again with the stored password, if necessary to the organisation of a link. The current session stays
   * until that has succeeded, so a failure doesn't sign the learner out.
   */
  async function AutoLogin(link: LinkFields = {}) {
    const remembered: UserInfo & LinkFields = { ...state.loginUserInfo }
    const { telphone, licenseCode } = remembered
    const pass = telphone && licenseCode && (await readPassword(telphone))
    if (!telphone || !pass) {
      mutations.SET_LOGIN_USERIFNO({})
      throw noAutoLogin()
    }
    const isElsewhere = !!link.ocode && link.ocode !== remembered.ocode
    const target = isElsewhere
      ? { licenseCode: link.ocode, ...attribution(link) }
      : { licenseCode: remembered.ocode }
    const answer = await service.loginVrd({ telphone, pass, ...target })
    enter(returning(answer, telphone), {
      remembered: isElsewhere ? { ...remembered, ocode: link.ocode, ...attribution(link) } : remembered,
    })
    await loadOrganisation()
    return answer
  }

  /** Replaces the stored password after the user has changed it. */
  async function renewPassword(pass: string) {
    const { telphone = '' } = state.userInfo
    try {
      if (await readPassword(telphone)) await keepPassword(telphone, pass)
    } catch (error) {
      log.warn('password not renewed', error)
    }
  }

  async function ChooseOrg({ licenseCode, pass }: { licenseCode: string; pass?: string }) {
    const { telphone = '' } = state.userInfo
    const password = pass || (await readPassword(telphone))
    const answer = await service.loginVrd({ telphone, pass: password, licenseCode })
    enter(returning(answer, telphone))
    await loadOrganisation()
    return answer
  }

  return { LoginVrd, loginByAnonymous, AutoLogin, ChooseOrg, renewPassword }
}
