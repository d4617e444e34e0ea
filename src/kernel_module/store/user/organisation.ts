import { pause } from '@/phone/timing'
import * as service from '../../api/login'
import { inSession } from '../../tools/calls/session'
import type { OrgInfo } from '../types'
import type { UserMutations, UserState } from './state'

const LONGEST_WAIT = 3000

/** What an organisation brings along: its tabs, its careers corner and its own record. */
export function organisationLoads(state: UserState, mutations: UserMutations) {
  /** Never rejects: without an answer the tabs keep their usual names. */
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

  /** The record of the user's organisation: at once when it is known, and loaded again in any case. */
  async function GetOrgInfo(): Promise<OrgInfo> {
    const known = state.orgInfo
    const loaded = loadOrgInfo()
    if (!known.oid || known.oid !== state.userInfo.oid) return loaded
    loaded.catch(() => {})
    return known
  }

  /** A login stands even if some of this does not arrive, and does not wait for it for long. */
  function loadOrganisation(): Promise<unknown> {
    const loads = Promise.allSettled([SetTabBar(), AstrictModuleList(), GetOrgInfo()])
    return Promise.race([loads, pause(LONGEST_WAIT)])
  }

  return { SetTabBar, AstrictModuleList, GetOrgInfo, loadOrganisation }
}

export type OrganisationLoads = ReturnType<typeof organisationLoads>
