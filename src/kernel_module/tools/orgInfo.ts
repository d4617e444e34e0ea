import { globel } from '../api/globel'
import { appInfo, setOrgCode, type OrgInfo } from '../common/appInfo'
import { callGateway } from './gatewayCall'
import { currentUser, session } from './session'
import { together } from './together'

const lookUp = together(
  async (code: string): Promise<OrgInfo | undefined> => {
    const org = await callGateway<OrgInfo | null>({ url: globel.getOrgInfoH5, withoutToken: true }, 'GET')
    // The user may have gone over to another organisation meanwhile.
    if (appInfo.orgCode !== code) return getWapOcodeOid()
    appInfo.orgInfo = org ?? {}
    session.SET_ORGINFO(appInfo.orgInfo)
    return appInfo.orgInfo
  },
  (code) => code,
)

/**
 * Makes the organisation known, whose code and id go out with every call. Resolves with the organisation when it had
 * to be fetched.
 */
export async function getWapOcodeOid(): Promise<OrgInfo | undefined> {
  if (!appInfo.orgCode) setOrgCode(currentUser().ocode ?? '')
  return appInfo.orgCode && !appInfo.orgInfo.id ? lookUp(appInfo.orgCode) : undefined
}
