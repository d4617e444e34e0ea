import { defineStore } from 'pinia'
import { computed, toRefs } from 'vue'
import * as service from '../../api/login'
import { resetOrg } from '../../common/appInfo'
import { config } from '../../common/config'
import { inSession } from '../../tools/calls/session'
import { together } from '../../tools/together'
import { validatenull } from '../../utils/util'
import { endSession } from '../sessionEnd'
import type { PlanClass, TeacherInfo, UserInfo } from '../types'
import { userEntry, withTokens } from '../user/entry'
import { useLoadingCount } from '../user/loading'
import { loginActions } from '../user/login'
import { organisationLoads } from '../user/organisation'
import { createUserState, userMutations } from '../user/state'
import { weixinActions } from '../user/weixin'

/** Who uses the app, in which organisation, and how they came in. */
export const useUserStore = defineStore('user', () => {
  const { state, $reset } = createUserState()
  const mutations = userMutations(state)
  const entry = userEntry(state, mutations)
  const { loadOrganisation, ...loads } = organisationLoads(state, mutations)
  const logins = loginActions(state, mutations, entry, { ...loads, loadOrganisation })
  const weixin = weixinActions(state, mutations, entry, { ...loads, loadOrganisation })

  /** The user's record as the gateway has it now. */
  async function GetUserInfo(): Promise<UserInfo> {
    const answer = await inSession(service.getUserInfo())
    if (validatenull(answer)) return state.userInfo
    entry.renew(withTokens(answer, answer, state.userInfo))
    mutations.SET_LOGIN_USERIFNO(state.userInfo)
    mutations.SET_LOGIN_TYPE('weixin')
    return state.userInfo
  }

  /** The same account in another of its organisations. If the learner has given it up by then, they stay in theirs. */
  async function switchCard(
    { oid, handleUserId = '' }: { oid: string; handleUserId?: string },
    isAwaited = () => true,
  ) {
    const answer = await inSession(service.switchCard({ oid, handleUserId }))
    const user = validatenull(answer) ? state.userInfo : answer
    entry.changeSchool(withTokens(user, user, state.userInfo), isAwaited, { type: 'weixin' })
    mutations.SET_HAS_LOGIN(true)
    mutations.SET_currentIdentity('0')
    await loadOrganisation()
    return state.userInfo
  }

  /** Leaves a visitor's session, or none at all when it rejects. Many calls can find the session at its end at once. */
  const FedLogOut = together(async (): Promise<void> => {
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
    /** Picture of the current organisation; empty while it is not known. */
    orgLogo: computed(() => state.orgInfo.logo ?? ''),
    isTeacher: computed(() => String(state.currentIdentity) === '2'),
    ...useLoadingCount(),
    ...mutations,
    ...loads,
    ...logins,
    ...weixin,
    SET_USERIFNO: entry.renew,
    GetUserInfo,
    switchCard,
    FedLogOut,
    GetSystemVersion,
    setUserInfo: async (user: UserInfo) => entry.renew(user),
    setCurPlanclasses: async (planClass: PlanClass) => mutations.SET_CUR_PLANCLASS(planClass),
    setTeacherInfo: async (teacher: TeacherInfo) => mutations.SET_CUR_TEACHERINFO(teacher),
  }
})
