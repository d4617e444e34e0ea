import { postJson } from '../../api/api'
import { globel } from '../../api/globel'
import { currentUser } from '../../tools/calls/session'
import type { Exact, QueryOf } from '../../common/pageQuery'
import { targetFields } from '../links'
import { consultantOf, type ConsultantField } from './sharer'

/** The page that a code opens, and whom its visitors are owed to. What is left out is not sent. */
export interface CodeTarget<Route = string, Query = Record<string, unknown>> {
  route: Route
  /** the sharer's school is added */
  query?: Exact<Query, Route>
  regType?: number | string
  relationId?: number | string
  /** the consultant, unless the sharer's own is to be looked for */
  handleUserId?: string
  /** where it is looked for, in this order */
  consultants?: ConsultantField[]
  /** whatever else the gateway keeps with the code, or in place of the fields here */
  more?: Record<string, unknown>
}

/** For codes whose sharer the gateway knows by the session: nobody is named, who might be another one than in the link. */
export const sharedBySession = { licenseCode: undefined, handleUserId: undefined, recommendId: undefined }

/** A new mini-program code: the address of its picture, and the id under which the gateway keeps its page. */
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
