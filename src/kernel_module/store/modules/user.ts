import { defineStore } from 'pinia'
import { computed, toRefs } from 'vue'
import * as service from '../../api/login'
import type { TeacherInfo } from '../../api/paths'
import { resetOrg } from '../../common/appInfo'
import { config } from '../../common/config'
import { withKnown, inSession, type UserInfo } from '../../tools/calls/session'
import { dedupe } from '../../tools/dedupe'
import { endSession } from '../sessionEnd'
import type { PlanClass } from '../types'
import { userEntry } from '../user/entry'
import { useLoadingCount } from '../user/loading'
import { loginActions } from '../user/login'
import { organisationLoads } from '../user/organisation'
import { createUserState, userMutations } from '../user/state'
import { weixinActions } from '../user/weixin'

/** The current user, their organisation, and how they signed in. */
export const useUserStore = defineStore('user', () => {
  const { state, $reset } = createUserState()
  const mutations = userMutations(state)
  const entry = userEntry(state, mutations)
  const { loadOrganisation, ...loads } = organisationLoads(state, mutations)
  const logins = loginActions(state, mutations, entry, { ...loads, loadOrganisation })
  const weixin = weixinActions(state, mutations, entry, { ...loads, loadOrganisation })

  /** Reloads the user's record. */
  async function GetUserInfo(): Promise<UserInfo> {
    entry.refresh(await inSession(service.getUserInfo()))
    return state.userInfo
  }

  /** Switches the account to another of its organisations, unless `isAwaited` returns false by then. */
  async function switchCard(
    { oid, handleUserId = '' }: { oid: string; handleUserId?: string },
    isAwaited = () => true,
  ) {
    const answer = await inSession(service.switchCard({ oid, handleUserId }))
    const chosen = state.userInfo.busOptions?.find((school) => school.oid === oid) ?? { oid }
    entry.changeSchool(withKnown({ ...chosen, ...answer }, state.userInfo), isAwaited, { type: 'weixin' })
    mutations.SET_currentIdentity('0')
    await loadOrganisation()
    return state.userInfo
  }

  /**
   * Signs out and starts a visitor's session. If that fails, it rejects and there is no session. Several requests can
   * find out at once that the session has ended, so they share one logout.
   */
  const FedLogOut = dedupe(async (): Promise<void> => {
    mutations.SET_LOGIN_USERIFNO({})
    mutations.SET_LOGIN_TYPE('')
    endSession()
    resetOrg()
    await logins.loginByAnonymous()
  })

  async function GetSystemVersion() {
    const version = await service.getSystemVersion()
    config.systemVersion = Number(version)
    return version
  }

  return {
    ...toRefs(state),
    $reset,
    /** The logo of the current organisation; '' until it has loaded. */
    orgLogo: computed(() => state.orgInfo.logo ?? ''),
    isTeacher: computed(() => String(state.currentIdentity) === '2'),
    ...useLoadingCount(),
    ...mutations,
    ...loads,
    ...logins,
    ...weixin,
    SET_USERIFNO: entry.renew,
    refreshUser: entry.refresh,
    GetUserInfo,
    switchCard,
    FedLogOut,
    GetSystemVersion,
    setUserInfo: async (user: UserInfo) => entry.renew(user),
    setCurPlanclasses: async (planClass: PlanClass) => mutations.SET_CUR_PLANCLASS(planClass),
    setTeacherInfo: async (teacher: TeacherInfo) => mutations.SET_CUR_TEACHERINFO(teacher),
  }
})
