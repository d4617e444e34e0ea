import { $mRouter } from '../common/router'
import { isJson } from './util'

/** Opens the page that a record of the organisation names: a path, and its query as JSON text or in the path. */
export function openLinkedPage(route?: string, queryText?: string): void {
  const query = isJson(queryText) ? JSON.parse(queryText) : undefined
  if (route && (query || route.includes('?'))) $mRouter.push({ route, query })
}
