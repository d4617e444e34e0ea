import { TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { $mRouter, linkTo, resolveRoute, type RouteDescriptor } from '@/kernel_module/common/router'
import { isAppPage, readLinkQuery, targetFields } from '@/kernel_module/utils/links'
import { unpackText } from '@/kernel_module/utils/util'
import { openPages, type OptionsByPage } from '@/phone/pages'

type LoginOptions = OptionsByPage['LOGIN']

const ways = ['redirectTo', 'push', 'reLaunch', 'switchTab'] as const

const home = linkTo('PAGE_HOME', { index: TABBARKEYS.TABBAR_course })

/** Whether the page that asked for the login is below it. Opening it again would put it on the stack twice. */
function isBelow({ route, query }: LoginOptions): boolean {
  const below = openPages.at(-2)
  if (!below) return false
  const fields = targetFields({ route: `/${below.route}`, query: below.options })
  return fields.route === route && fields.query === query
}

/**
 * Whether a page means the same in every school: a tab of the home page, or a page with nothing but flags in its query.
 * Other query parameters name something that one school has. Push notifications come from the learner's own school.
 */
function isInEverySchool(to: RouteDescriptor): boolean {
  const { route, query = {} } = resolveRoute(to)
  const isFlagged = Object.keys(query).every((name) => name.startsWith('is'))
  return route === home.route || isFlagged || 'isPushNotification' in query
}

/**
 * Opens the page that asked for the login, or the home page if there was none. The query comes from links, so page and
 * way are checked. After a login to another school, the pages below are useless, so they close.
 */
export function openTarget(options: LoginOptions, isOtherSchool: boolean): void {
  const to = { route: unpackText(options.route), query: readLinkQuery(options.query) }
  const way = ways.find((way) => way === options.navType)
  const isKnown = isAppPage(to.route)
  if (isOtherSchool) $mRouter.reLaunch(isKnown && isInEverySchool(to) ? to : home)
  else if (!isKnown) $mRouter.redirectTo(home)
  else if (!way && isBelow(options)) $mRouter.back()
  else $mRouter[way ?? 'redirectTo'](to)
}
