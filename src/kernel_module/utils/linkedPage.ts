import { REG_TYPE_ROUTER } from '../common/baseInfo'
import { $mRouter } from '../common/router'
import { $mRoutesConfig } from '../common/routes'
import { isAppPage } from './links'
import { isJson, pack } from './util'

/** Opens the page that a record of the organisation links to: a path, with the query as JSON or in the path. */
export function openLinkedPage(route?: string, queryText?: string): void {
  const query = isJson(queryText) ? JSON.parse(queryText) : undefined
  if (route && (query || route.includes('?'))) $mRouter.push({ route, query })
}

/** The page for content with this code (`REG_TYPE`). Some codes have none. */
export function pageOfContent(type: number | string, id?: string) {
  const page = REG_TYPE_ROUTER[type]
  return page && { route: page.router, query: { [page.idName]: id } }
}

export function openContent(type: number | string, id: string): void {
  const page = pageOfContent(type, id)
  if (page) $mRouter.push(page)
}

/** Opens a message's link if it leads to a page of the app or to a web page. */
export function openMessageLink(address = ''): void {
  if (isAppPage(address)) $mRouter.push({ route: address })
  else if (/^https?:/i.test(address))
    $mRouter.push({ route: $mRoutesConfig.WEB_VIEW, query: { url: pack(address) } })
}
