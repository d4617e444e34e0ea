import { TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { $mRouter, linkTo } from '@/kernel_module/common/router'
import { isAppPage, readLinkQuery, targetFields } from '@/kernel_module/utils/links'
import { unpackText } from '@/kernel_module/utils/util'
import { getCurrentPages, type OptionsByPage } from '@/phone/pages'

type LoginOptions = OptionsByPage['LOGIN']

const ways = ['redirectTo', 'push', 'reLaunch', 'switchTab'] as const

const home = linkTo('PAGE_HOME', { index: TABBARKEYS.TABBAR_course })

/** The page that asked for the login often waits below it: opened again, it would stand there twice. */
function isBelow({ route, query }: LoginOptions): boolean {
  const below = getCurrentPages().at(-2)
  if (!below) return false
  const fields = targetFields({ route: `/${below.route}`, query: below.options })
  return fields.route === route && fields.query === query
}

/** Goes to the page that asked for the login, or home where none did. Links name any page and any way: both are checked. */
export function openTarget(options: LoginOptions): void {
  const route = unpackText(options.route)
  const way = ways.find((way) => way === options.navType)
  if (!isAppPage(route)) $mRouter.redirectTo(home)
  else if (!way && isBelow(options)) $mRouter.back()
  else $mRouter[way ?? 'redirectTo']({ route, query: readLinkQuery(options.query) })
}
