/** Shared links, push notices and share records name pages of the app. They come from outside: nothing of them is sure. */
import { pageByPath } from '../common/pageTable'
import { foldTabs } from '../common/router'
import { decodeText, isJson } from './util'

/** The page's query as a JSON text, encoded or not. A broken one is empty. */
export function readLinkQuery(text = ''): Record<string, unknown> {
  if (!text) return {}
  const json = isJson(text) ? text : decodeText(text)
  return isJson(json) ? (JSON.parse(json) as Record<string, unknown>) : {}
}

/** Whether the app has the page; the tabs' old routes count. */
export const isAppPage = (route: string) => !!pageByPath(foldTabs({ route }).route)
