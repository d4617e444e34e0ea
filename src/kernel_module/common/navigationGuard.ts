import { $store } from '@/kernel_module/store'
import { navigate, type NavigationKind, type RouteDescriptor } from './router'
import { $mRoutesConfig } from './routes'

const { whiteList, LOGIN } = $mRoutesConfig

/** Where a descriptor really leads: visitors come to the login page first, which opens the wanted page afterwards. */
export function admit(to: RouteDescriptor): RouteDescriptor {
  if (!to.route) throw new Error(`路由钩子函数中没有找到to.route对象，路由信息:${JSON.stringify(to)}`)
  if ((whiteList as readonly string[]).includes(to.route) || $store.user.hasLogin) return to
  return {
    route: LOGIN,
    query: {
      route: encodeURIComponent(to.route),
      query: encodeURIComponent(JSON.stringify(to.query ?? {})),
    },
    animationType: 'slide-in-bottom',
  }
}

export function navigationGuard(kind: NavigationKind, to: RouteDescriptor): void {
  navigate(kind, admit(to))
}
