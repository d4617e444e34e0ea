import { getAction } from '../api/api'
import { globel } from '../api/globel'
import { switchCard } from '../api/login'
import type { Path } from '../api/path'
import { appInfo } from '../common/appInfo'
import { isAwaitingLogin } from '../tools/calls/refusedSession'
import { inSession } from '../tools/calls/session'
import { validatenull } from '../utils/util'
import { $store } from './index'
import { loadMemberships } from './membership'
import { withTokens } from './user/entry'

/**
 * The same person in the same school, by what the school knows of them now. A teacher stays one while the school says so.
 * From then on a shared link can take them along without a login.
 */
async function renewUser(): Promise<void> {
  const { oid = '', studentHandleUserId, handleUserId } = $store.user.userInfo
  const own = { oid, handleUserId: studentHandleUserId || handleUserId }
  const answer = await inSession(switchCard(own, { isSilent: true }))
  // Whoever has to sign in again is known anew by that.
  if (validatenull(answer) || isAwaitingLogin.value) return
  const known = $store.user.userInfo
  $store.user.SET_USERIFNO({ ...withTokens(answer, answer, known), shareStuId: known.shareStuId })
  if ($store.user.isTeacher && !answer.teacher) $store.user.SET_currentIdentity('0')
  // An answer without a phone number signs nobody out.
  $store.user.SET_HAS_LOGIN(true)
  $store.user.SET_LOGIN_USERIFNO($store.user.userInfo)
  $store.user.SET_LOGIN_TYPE('weixin')
  await $store.user.GetOrgInfo()
}

/** How the school names its tabs, and what its careers corner has. */
async function renewSchool(): Promise<void> {
  const ask = <T>(path: Path<T>) => getAction(path, {}, { isSilent: true })
  const answers = Promise.all([ask(globel.getMatNavigation), ask(globel.getAstrictModuleList)])
  const [tabs, modules] = await inSession(answers)
  $store.user.SET_TAB_BAR(tabs ?? [])
  $store.user.SET_ASTRICT_MODULE_LIST(modules ?? [])
}

/**
 * A session that is kept outlives much of what the last login has told: the learner has another consultant, has joined a
 * school or become a teacher, memberships end, and the school has other names for its tabs or another careers corner.
 * Nobody waits for it, and what does not come now comes with the next start.
 */
export async function renewLearner(): Promise<void> {
  // A school's own app knows no other school.
  if (!appInfo.isCustomize) await renewUser().catch(() => {})
  if (!$store.user.hasLogin) return
  loadMemberships()
  await renewSchool()
}
