import { TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { $mRouter, type RouteDescriptor } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { isAppPage, readLinkQuery } from '@/kernel_module/utils/links'
import { decodeText } from '@/kernel_module/utils/util'
import type { PageOptions } from '@/phone/pages'

const ways = ['redirectTo', 'push', 'reLaunch', 'switchTab'] as const

const home: RouteDescriptor = {
  route: $mRoutesConfig.PAGE_HOME,
  query: { index: TABBARKEYS.TABBAR_course },
}

/** Goes to the page that asked for the login, or home where none did. Links name any page and any way: both are checked. */
export function openTarget({ route: wanted = '', query, navType }: PageOptions): void {
  const route = decodeText(wanted)
  const open = ways.find((way) => way === navType) ?? 'redirectTo'
  if (isAppPage(route)) $mRouter[open]({ route, query: readLinkQuery(query) })
  else $mRouter.redirectTo(home)
}
