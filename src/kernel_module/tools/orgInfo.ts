import { globel } from '../api/globel'
import { appInfo, setOrgCode, type OrgInfo } from '../common/appInfo'
import { callGateway } from './gatewayCall'
import { currentUser, session } from './session'

let lookup: { code: string; org: Promise<OrgInfo | undefined> } | undefined

async function lookUp(code: string): Promise<OrgInfo | undefined> {
  const org = await callGateway<OrgInfo | null>(
    { url: globel.getOrgInfoH5, header: { isToken: false }, noLoading: true },
    'GET',
  )
  // The user may have gone over to another organisation meanwhile.
  if (appInfo.orgCode !== code) return getWapOcodeOid()
  appInfo.orgInfo = org ?? {}
  session.SET_ORGINFO(appInfo.orgInfo)
  return appInfo.orgInfo
}

/**
 * Makes the organisation known, whose code and id go out with every call. Calls that start together share one lookup.
 * Resolves with the organisation when it had to be fetched.
 */
export async function getWapOcodeOid(): Promise<OrgInfo | undefined> {
  if (!appInfo.orgCode) setOrgCode(currentUser().ocode ?? '')
  const code = appInfo.orgCode
  if (!code || appInfo.orgInfo.id) return undefined
  if (lookup?.code !== code) {
    const org = lookUp(code).finally(() => {
      if (lookup?.org === org) lookup = undefined
    })
    lookup = { code, org }
  }
  return lookup.org
}
