/** Shared links, push notices and share records name pages of the app. They come from outside: nothing of them is sure. */
import { pageByPath } from '../common/pageTable'
import { foldTabs } from '../common/router'
import { unpackRecord } from './util'

/** The page's query as a JSON text, encoded or not. A broken one is empty. */
export const readLinkQuery = (text = ''): Record<string, unknown> => unpackRecord(text) ?? {}

/** Whether the app has the page; the tabs' old routes count. */
export const isAppPage = (route: string) => !!pageByPath(foldTabs({ route }).route)
