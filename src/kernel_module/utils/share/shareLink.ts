import { currentUser } from '../../tools/calls/session'
import type { Exact, QueryOf } from '../../common/pageQuery'
import { targetFields } from '../links'
import { getCurPath } from '../util'
import { consultantOf } from './sharer'

export interface ShareRecord {
  title: string
  imageUrl: string
  /** the URL of the share page, which opens the shared content */
  path: string
}

/** How a page describes itself when it is shared. */
export interface SharedPage<Route = string, Query = Record<string, unknown>> {
  title?: string
  imageUrl?: string
  /** not in the link if undefined */
  regType?: number | string
  relationId?: number | string
  /** default: the top page */
  route?: Route
  /** the query of `route`; without one, these fields are added to the top page's query */
  query?: Exact<Query, Route>
  handleUserId?: string
  /** the school in the link; default: the sharer's */
  licenseCode?: string
  /** more fields for the link; `oid` and `sid` override the sharer's */
  more?: Record<string, unknown>
}

function targetOf({ route, query = {} }: SharedPage) {
  if (route) return { route, query }
  const page = getCurPath() ?? { route: '', query: {} }
  return { route: page.route, query: { ...page.query, ...query } }
}

/** The link that opens a page for somebody else in the sharer's school: `onShareAppMessage(() => pageShare({ … }))`. */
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

/** The same with positional arguments. `query` only counts together with `route`. */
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
