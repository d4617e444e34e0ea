import { $mRouter } from '../common/router'
import { isJson } from './util'

/** Opens the page that a record of the organisation names: a path, and its query as JSON text. */
export function openLinkedPage(route?: string, queryText?: string): void {
  if (route && isJson(queryText)) $mRouter.push({ route, query: JSON.parse(queryText) })
}
