import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { switchCard } from '../api/login'
import type { Path } from '../api/path'
import { appInfo } from '../common/appInfo'
import { isAwaitingLogin } from '../tools/calls/refusedSession'
import { inSession } from '../tools/calls/session'
import { $store } from './index'
import { loadMemberships } from './membership'

/** Reloads the user's record from their school. Afterwards, a shared link into another school needs no new login. */
async function renewUser(): Promise<void> {
  // Naming a consultant would attach them again, although the learner may have another one by now.
  const own = { oid: $store.user.userInfo.oid ?? '', handleUserId: '' }
  const answer = await inSession(switchCard(own, { isSilent: true }))
  // A new login reloads the record anyway.
  if (isAwaitingLogin.value) return
  $store.user.refreshUser(answer)
  await $store.user.GetOrgInfo()
}

/** Reloads the school's names for the tabs, and its careers modules. */
async function renewSchool(): Promise<void> {
  const ask = <T>(path: Path<T>) => getAction(path, {}, { isSilent: true })
  const answers = Promise.all([ask(globel.getMatNavigation), ask(globel.getAstrictModuleList)])
  const [tabs, modules] = await inSession(answers)
  $store.user.SET_TAB_BAR(tabs ?? [])
  $store.user.SET_ASTRICT_MODULE_LIST(modules ?? [])
}

/**
 * A stored session may be old: since the last login, the learner's consultant, schools, role and memberships may have
 * changed, and so may the school's tabs and careers modules. Reloads them in the background. What fails is reloaded at
 * the next start.
 */
export async function renewLearner(): Promise<void> {
  // A school's own build has no other schools.
  if (!appInfo.isCustomize) await renewUser().catch(() => {})
  if (!$store.user.hasLogin) return
  loadMemberships()
  await renewSchool()
}
