import { globel } from '../../api/globel'
import { appInfo, setOrgCode, type OrgInfo } from '../../common/appInfo'
import { callGateway } from './gatewayCall'
import { currentUser, session } from './session'
import { dedupe } from '../dedupe'

/** Requests share a lookup. It's silent while only silent requests wait for it. */
const call = { url: globel.getOrgInfoH5, withoutToken: true, isSilent: true }

const lookUp = dedupe(
  async (code: string): Promise<void> => {
    const org = await callGateway<OrgInfo | null>(call, 'GET').finally(() => (call.isSilent = true))
    if (appInfo.orgCode !== code) return
    appInfo.orgInfo = org ?? {}
    session.SET_ORGINFO(appInfo.orgInfo)
  },
  (code) => code,
)

/** Looks up the organisation, whose code and id go with every request. Resolves with it if it had to be fetched. */
export async function getWapOcodeOid(isSilent = false): Promise<OrgInfo | undefined> {
  if (!appInfo.orgCode) setOrgCode(currentUser().ocode ?? '')
  const code = appInfo.orgCode
  if (!code || appInfo.orgInfo.id) return undefined
  call.isSilent &&= isSilent
  await lookUp(code)
  // The user may have switched to another organisation meanwhile.
  return appInfo.orgCode === code ? appInfo.orgInfo : getWapOcodeOid(isSilent)
}
