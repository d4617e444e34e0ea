import { TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { pageByPath } from '@/kernel_module/common/pageTable'
import { $mRouter, foldTabs, type RouteDescriptor } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { decodeText, isJson } from '@/kernel_module/utils/util'
import type { PageOptions } from '@/phone/pages'

const ways = ['redirectTo', 'push', 'reLaunch', 'switchTab'] as const

const home: RouteDescriptor = {
  route: $mRoutesConfig.PAGE_HOME,
  query: { index: TABBARKEYS.TABBAR_course },
}

/** Some callers encode the record, some don't. */
function readQuery(text = ''): Record<string, unknown> {
  const json = isJson(text) ? text : decodeText(text)
  return isJson(json) ? (JSON.parse(json) as Record<string, unknown>) : {}
}

/** Goes to the page that asked for the login, or home where none did. Links name any page and any way: both are checked. */
export function openTarget({ route: wanted = '', query, navType }: PageOptions): void {
  const route = decodeText(wanted)
  const isPage = !!route && !!pageByPath(foldTabs({ route }).route)
  const open = ways.find((way) => way === navType) ?? 'redirectTo'
  if (isPage) $mRouter[open]({ route, query: readQuery(query) })
  else $mRouter.redirectTo(home)
}
