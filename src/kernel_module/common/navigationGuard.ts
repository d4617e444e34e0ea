/*
 * Decides where a navigation really goes: to the requested page, to the error page, or to what
 * `loginFor` returns. `navigationGuard` has the signature that `$mRouter.beforeEach` takes, and
 * the router calls such a guard with routes that `resolveRoute` has already converted.
 */
import { $store } from '@/kernel_module/store'
import { loginFor } from '@/kernel_module/utils/links'
import { config } from './config'
import { navigate, type NavigationKind, type RouteDescriptor } from './router'
import { $mRoutesConfig } from './routes'

const whiteList: readonly string[] = $mRoutesConfig.whiteList

/** Closed in review mode. */
const players: readonly string[] = [$mRoutesConfig.ACTIVITY_ALI, $mRoutesConfig.ACTIVITY_PLV_APP]
const isClosed = ({ route }: RouteDescriptor) => config.checkStatus && players.includes(route)

/** Returns the page to open instead, if necessary: visitors may need to log in first. */
export function admit(to: RouteDescriptor): RouteDescriptor {
  if (!to.route) throw new Error(`路由钩子函数中没有找到to.route对象，路由信息:${JSON.stringify(to)}`)
  // Comes before the whitelist and login checks, so that neither opens a player during a review.
  if (isClosed(to)) return { route: $mRoutesConfig.ERROR }
  if (whiteList.includes(to.route) || $store.user.hasLogin) return to
  return loginFor(to)
}

export function navigationGuard(kind: NavigationKind, to: RouteDescriptor): void {
  // A closed player becomes a `reLaunch`, whatever kind the caller chose.
  navigate(isClosed(to) ? 'reLaunch' : kind, admit(to))
}
