import { currentUser } from '../../tools/calls/session'
import type { Exact, QueryOf } from '../../common/pageQuery'
import { targetFields } from '../links'
import { getCurPath } from '../util'
import { consultantOf } from './sharer'

export interface ShareRecord {
  title: string
  imageUrl: string
  /** Address of the share landing page, which opens what was shared. */
  path: string
}

/** What a page says of itself when it is shared. */
export interface SharedPage<Route = string, Query = Record<string, unknown>> {
  title?: string
  imageUrl?: string
  /** left out of the link where it is not given */
  regType?: number | string
  relationId?: number | string
  /** the page on top, unless one is named */
  route?: Route
  /** of the named page; else these fields are added to the query of the page on top */
  query?: Exact<Query, Route>
  handleUserId?: string
  /** of the sharer's school, unless another one's page is shared */
  licenseCode?: string
  /** fields of the link that only this page has, or that are not the sharer's own */
  more?: Record<string, unknown>
}

function targetOf({ route, query = {} }: SharedPage) {
  if (route) return { route, query }
  const page = getCurPath() ?? { route: '', query: {} }
  return { route: page.route, query: { ...page.query, ...query } }
}

/** The link that opens a page for somebody else, in the sharer's school: `onShareAppMessage(() => pageShare({ … }))`. */
export function pageShare<Route extends string, Query extends QueryOf<Route>>(
  shared: SharedPage<Route, Query>,
): ShareRecord {
  const { title = '', imageUrl = '', regType, relationId, handleUserId, licenseCode } = shared
  const user = currentUser()
  const { oid = user.oid, sid = user.sid, ...more } = shared.more ?? {}
  const fields = {
    ...targetFields(targetOf(shared as SharedPage)),
    ...(regType !== undefined && { regType }),
    licenseCode: licenseCode ?? (user.licenseCode || user.ocode),
    handleUserId: handleUserId || consultantOf(user),
    recommendId: user.id,
    relationId,
    ...more,
    oid,
    sid,
  }
  const link = Object.entries(fields).map(([name, value]) => `${name}=${value ?? ''}`)
  return { title, imageUrl, path: `pages/share/share?${link.join('&')}` }
}

/** The same with its fields in a row; without a `route`, `query` is not read. */
export function getShareUrl<Route extends string, Query extends QueryOf<Route>>(
  regType: number | string = '',
  relationId: number | string = '',
  title = '',
  imageUrl = '',
  route?: Route,
  query?: Exact<Query, Route>,
  callback?: (share: ShareRecord) => void,
  handleUserId?: string,
  licenseCode = currentUser().ocode ?? '',
): ShareRecord {
  const page = { route, query: route && query } as SharedPage
  const share = pageShare({ ...page, title, imageUrl, regType, relationId, handleUserId, licenseCode })
  callback?.(share)
  return share
}
