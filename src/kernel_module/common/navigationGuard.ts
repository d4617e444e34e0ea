import { $store } from '@/kernel_module/store'
import { loginFor } from '@/kernel_module/utils/links'
import { navigate, type NavigationKind, type RouteDescriptor } from './router'
import { $mRoutesConfig } from './routes'

const whiteList: readonly string[] = $mRoutesConfig.whiteList

/** Where a descriptor really leads: visitors come to the login page first. */
export function admit(to: RouteDescriptor): RouteDescriptor {
  if (!to.route) throw new Error(`路由钩子函数中没有找到to.route对象，路由信息:${JSON.stringify(to)}`)
  if (whiteList.includes(to.route) || $store.user.hasLogin) return to
  return loginFor(to)
}

export function navigationGuard(kind: NavigationKind, to: RouteDescriptor): void {
  navigate(kind, admit(to))
}
