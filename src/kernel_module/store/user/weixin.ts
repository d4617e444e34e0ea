import { showToast } from '@/phone/screen'
import * as service from '../../api/login'
import { Failure, kindOf } from '../../tools/failure'
import { withKnown, inSession, type UserInfo } from '../../tools/calls/session'
import { tokensOf, type UserEntry } from './entry'
import { attribution, type LinkFields, noAutoLogin } from './login'
import type { OrganisationLoads } from './organisation'
import type { UserMutations, UserState } from './state'

const NO_OPEN_ID = '微信授权失败，请重试'

/** On a device without WeChat, a toast has explained the problem already, and a retry wouldn't help. */
function withoutId(reason: unknown): '' {
  if (kindOf(reason) === 'refused') throw reason
  return ''
}

async function fetchOpenId(): Promise<string> {
  const { wechatLogin } = await import('@/phone/wechat')
  return service.setOpenId({ code: await wechatLogin() })
}

/** Logins through WeChat. */
export function weixinActions(
  state: UserState,
  mutations: UserMutations,
  { enter, knownAs, returning, renew, changeSchool }: UserEntry,
  { loadOrganisation }: OrganisationLoads,
) {
  async function LoginByWexin(fields: LinkFields & { telphone?: string }) {
    const answer = await service.loginByWexin(fields)
    enter(withKnown({ ...answer.user, ...tokensOf(answer) }, knownAs(fields.telphone)), { type: 'weixin' })
    await loadOrganisation()
    return answer
  }

  async function weixinChooseOrg(licenseCode: string) {
    const { telphone } = state.userInfo
    const answer = await service.loginByWexin({ telphone, licenseCode })
    enter(returning(answer, telphone), { type: 'weixin' })
    await loadOrganisation()
    return answer
  }

  /**
   * Signs the last user in to the organisation of a shared link or a business card. Nothing changes if that fails, or
   * if `isAwaited` returns false by then. A toast names the school if it's another one: its pages look the same, but the
   * learner's classes are missing there.
   */
  async function weixinAutoLogin(link: LinkFields, isAwaited = () => true) {
    const remembered: UserInfo & LinkFields = { ...state.loginUserInfo }
    if (!remembered.access_token) {
      mutations.SET_LOGIN_USERIFNO({})
      throw noAutoLogin()
    }
    const { telphone, licenseCode } = remembered
    const { oid } = state.userInfo
    const fields = { telphone, licenseCode, ...link }
    const answer = await service.loginByWexin(fields)
    changeSchool(returning(answer, telphone), isAwaited, {
      remembered: { ...remembered, ocode: fields.licenseCode, ...attribution(fields) },
      type: 'weixin',
    })
    await loadOrganisation()
    const { oid: entered, shortOrgName = '其他机构' } = state.userInfo
    if (entered !== oid) showToast({ title: `已进入${shortOrgName}，可在帮助中心切换机构`, duration: 4000 })
    return answer
  }

  /** Loads the user's WeChat id, which orders need. Rejects if there is none, so that no order is created. */
  async function modifyWeixinUserInfo(): Promise<void> {
    const openId = await inSession(fetchOpenId().catch(withoutId))
    if (!openId) {
      showToast({ title: NO_OPEN_ID })
      throw new Failure('refused', NO_OPEN_ID)
    }
    const user = { ...state.userInfo, openId }
    renew(user)
    mutations.SET_LOGIN_USERIFNO(user)
  }

  return { LoginByWexin, weixinChooseOrg, weixinAutoLogin, modifyWeixinUserInfo }
}
