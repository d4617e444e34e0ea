/** Shared links, push notices and share records name pages of the app. They come from outside: nothing of them is sure. */
import { pageByPath } from '../common/pageTable'
import { linkTo, resolveRoute, type RouteDescriptor } from '../common/router'
import { pack, unpack, type Packed } from './util'

/** How a shared link, or the login page, is told of the page that it leads on to. */
export const targetFields = ({ route, query = {} }: RouteDescriptor) => ({
  route: pack(route),
  query: pack(query),
})

/** The login page, which opens the wanted page afterwards. */
export const loginFor = (wanted: RouteDescriptor): RouteDescriptor => ({
  ...linkTo('LOGIN', targetFields(wanted)),
  animationType: 'slide-in-bottom',
})

/** The page's query as a JSON text, encoded or not. A broken one is empty. */
export const readLinkQuery = (text?: string | Packed<object>): Record<string, unknown> => ({
  ...unpack(text),
})

/** Whether the app has the page; the tabs' old routes count. */
export const isAppPage = (route: string) => !!pageByPath(resolveRoute({ route }).route)
