import { switchCard } from '../api/login'
import { appInfo } from '../common/appInfo'
import { isAwaitingLogin } from '../tools/calls/refusedSession'
import { inSession } from '../tools/calls/session'
import { validatenull } from '../utils/util'
import { $store } from './index'
import { loadMemberships } from './membership'
import { withTokens } from './user/entry'

/**
 * The same person in the same school, by what the school knows of them now. Learner or teacher, they stay what they are.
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
  // An answer without a phone number signs nobody out.
  $store.user.SET_HAS_LOGIN(true)
  $store.user.SET_LOGIN_USERIFNO($store.user.userInfo)
  $store.user.SET_LOGIN_TYPE('weixin')
  await $store.user.GetOrgInfo()
}

/**
 * A session that is kept outlives much of what the last login has told: the learner has another consultant, has joined a
 * school or become a teacher, and memberships end. Nobody waits for it, and what does not come now comes with the next start.
 */
export async function renewLearner(): Promise<void> {
  // A school's own app knows no other school.
  if (!appInfo.isCustomize) await renewUser().catch(() => {})
  if ($store.user.hasLogin) loadMemberships()
}
