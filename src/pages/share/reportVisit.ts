/*
 * Turns the opening of a shared link into analytics events and one backend request. Which events
 * go out depends on the kind of link and on whether the visitor is registered, while the request
 * is sent for every visit.
 */
import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { lead, saCommonFunc, saContainBase } from '@/kernel_module/lib/track'
import { $store } from '@/kernel_module/store'
import { isYes } from '@/kernel_module/utils/util'
import type { SharedLink } from './sharedLink'

const { article, poster, video, card } = REG_TYPE

/** The visitor as a lead for the user who shared the link. */
const clueOf = ({ route, regType, relationId, recommendId, licenseCode, handleUserId }: SharedLink) => ({
  ...lead(),
  pageUrl: route,
  type: regType,
  linkId: relationId,
  recommendId,
  licenseCode,
  handleUserId,
  unionId: $store.user.userInfo.unionId,
})

/** Reports the visit for the sharer. Each event needs a new object, because reporting adds fields to it. */
export function reportVisit(link: SharedLink): void {
  const { licenseCode, handleUserId, recommendId, regType, relationId, shareId } = link
  // Links carry the type as text. A missing one becomes NaN, which equals no kind, so the events
  // are skipped and just the request remains.
  const kind = Number(regType)
  const material = () => ({ recommendId, matId: relationId, matType: regType })

  if (kind === poster) saContainBase('mat_watch', material())
  // A registered visitor of a poster causes mat_watch, mat_get_account, clue and mat_clue, in this
  // order; an unregistered one causes mat_watch alone.
  if (isYes($store.user.userInfo.registered)) {
    if ([poster, article, video].some((type) => type === kind)) saContainBase('mat_get_account', material())
    if (kind === card) saContainBase('card_get_account', {})
    if (kind === poster) {
      saCommonFunc('clue', clueOf(link))
      saContainBase('mat_clue', material())
    }
  }

  const visit = { licenseCode, handleUserId, recommendId, regType, relationId, shareId }
  // Nobody waits for this request, so a failure is dropped here instead of becoming an unhandled
  // rejection.
  postAction(globel.buryingPoint, visit, { isSilent: true }).catch(() => {})
}
