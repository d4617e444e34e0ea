import { postJson } from '../../api/api'
import { globel } from '../../api/globel'
import { currentUser } from '../../tools/calls/session'
import type { Exact, QueryOf } from '../../common/pageQuery'
import { targetFields } from '../links'
import { consultantOf, type ConsultantField } from './sharer'

/** The page that a code opens, and who gets the credit for its visitors. Missing fields aren't sent. */
export interface CodeTarget<Route = string, Query = Record<string, unknown>> {
  route: Route
  /** the sharer's school is added */
  query?: Exact<Query, Route>
  regType?: number | string
  relationId?: number | string
  /** the consultant; default: the sharer's own */
  handleUserId?: string
  /** the fields to look for the sharer's consultant in, in this order */
  consultants?: ConsultantField[]
  /** other fields for the gateway to store with the code; they override those above */
  more?: Record<string, unknown>
}

/** For codes whose sharer the gateway takes from the session: a name here could contradict the link. */
export const sharedBySession = { licenseCode: undefined, handleUserId: undefined, recommendId: undefined }

/** Creates a mini-program code. Returns the URL of its picture and the id under which the gateway stores the target. */
export function getPageCode<Route extends string, Query extends QueryOf<Route>>({
  route,
  query,
  regType,
  relationId,
  handleUserId,
  consultants,
  more,
}: CodeTarget<Route, Query>) {
  const user = currentUser()
  const { id, oid, sid, licenseCode } = user
  return postJson(globel.getWechatMiniQrcodeUrl, {
    ...targetFields({ route, query: { oid, sid, ...query } }),
    licenseCode,
    regType,
    handleUserId: handleUserId || consultantOf(user, consultants),
    relationId,
    recommendId: id,
    ...more,
  })
}
