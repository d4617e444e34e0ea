import { REG_TYPE_ROUTER } from '../common/baseInfo'
import { $mRouter } from '../common/router'
import { $mRoutesConfig } from '../common/routes'
import { isAppPage } from './links'
import { isJson, pack } from './util'

/** Opens the page that a record of the organisation names: a path, and its query as JSON text or in the path. */
export function openLinkedPage(route?: string, queryText?: string): void {
  const query = isJson(queryText) ? JSON.parse(queryText) : undefined
  if (route && (query || route.includes('?'))) $mRouter.push({ route, query })
}

/** The page that shows a content, by its code (`REG_TYPE`): not all have one. */
export function pageOfContent(type: number | string, id?: string) {
  const page = REG_TYPE_ROUTER[type]
  return page && { route: page.router, query: { [page.idName]: id } }
}

export function openContent(type: number | string, id: string): void {
  const page = pageOfContent(type, id)
  if (page) $mRouter.push(page)
}

/** Opens what a message links to: a page of the app, or one of the web. Anything else stays closed. */
export function openMessageLink(address = ''): void {
  if (isAppPage(address)) $mRouter.push({ route: address })
  else if (/^https?:/i.test(address))
    $mRouter.push({ route: $mRoutesConfig.WEB_VIEW, query: { url: pack(address) } })
}
