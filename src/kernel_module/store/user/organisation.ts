import { within } from '@/phone/timing'
import * as service from '../../api/login'
import type { OrgInfo } from '../../common/appInfo'
import { inSession } from '../../tools/calls/session'
import type { UserMutations, UserState } from './state'

const LONGEST_WAIT = 3000

/** Loads an organisation's tabs, careers modules and record. */
export function organisationLoads(state: UserState, mutations: UserMutations) {
  /** Never rejects: without a response, the tabs keep their default names. */
  async function SetTabBar<T>(passed?: T): Promise<T | undefined> {
    await inSession(service.getTabBar()).then(mutations.SET_TAB_BAR, () => {})
    return passed
  }

  async function AstrictModuleList() {
    const list = await inSession(service.getAstrictModuleList())
    mutations.SET_ASTRICT_MODULE_LIST(list ?? [])
    return list
  }

  async function loadOrgInfo(): Promise<OrgInfo> {
    const org = await inSession(service.getOrgInfo({ ocode: state.userInfo.ocode }))
    if (org) mutations.SET_ORGINFO(org)
    return state.orgInfo
  }

  /** Resolves with the organisation's record: at once if it is known, while it reloads in the background. */
  async function GetOrgInfo(): Promise<OrgInfo> {
    const known = state.orgInfo
    const loaded = loadOrgInfo()
    if (!known.oid || known.oid !== state.userInfo.oid) return loaded
    loaded.catch(() => {})
    return known
  }

  /** Loads the organisation's data after a login. The login doesn't fail if they do, and doesn't wait long for them. */
  function loadOrganisation(): Promise<unknown> {
    const loads = Promise.allSettled([SetTabBar(), AstrictModuleList(), GetOrgInfo()])
    return within(LONGEST_WAIT, loads)
  }

  return { SetTabBar, AstrictModuleList, GetOrgInfo, loadOrganisation }
}

export type OrganisationLoads = ReturnType<typeof organisationLoads>
