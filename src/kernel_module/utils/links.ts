/**
 * Shared links, push notifications and share records name pages of the app. They come from outside: check everything.
 */
import { isNative } from '@/phone/device'
import { pageByPath } from '../common/pageTable'
import { linkTo, resolveRoute, type RouteDescriptor } from '../common/router'
import { settings } from '../common/settings'
import { pack, unpack, type Packed } from './util'

/** The web app's address. Empty in a phone app that was built without this setting. */
export const webApp = () =>
  isNative()
    ? settings.webApp && new URL(settings.webApp, location.href).href
    : location.origin + location.pathname

/** Query parameters that tell the share page or the login page which page to open next. */
export const targetFields = ({ route, query = {} }: RouteDescriptor) => ({
  route: pack(route),
  query: pack(query),
})

/** The login page, which opens the wanted page afterwards. */
export const loginFor = (wanted: RouteDescriptor): RouteDescriptor => ({
  ...linkTo('LOGIN', targetFields(wanted)),
  animationType: 'slide-in-bottom',
})

/** Parses a page's query from JSON, encoded or not. Returns an empty object if it is invalid. */
export const readLinkQuery = (text?: string | Packed<object>): Record<string, unknown> => ({
  ...unpack(text),
})

/** Whether the app has this page. The old routes of the tabs count, too. */
export const isAppPage = (route: string) => !!pageByPath(resolveRoute({ route }).route)
