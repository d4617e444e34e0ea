/** All navigation between pages goes through here. Start-up adds the login guard. */
import { navigateBack, navigateTo, parseAddress, redirectTo, reLaunch, switchTab } from '@/phone/pages'
import { TABBARKEYS } from './baseInfo'
import { config } from './config'
import type { Exact, PagePath, QueryOf } from './pageQuery'
import { $mRoutesConfig, type RouteKey } from './routes'

export interface RouteDescriptor {
  route: string
  query?: Record<string, unknown>
  animationType?: string
}

/** With a route from `$mRoutesConfig`, which allows only that page's query parameters. */
interface PageDescriptor<Route extends string, Query> {
  route: Route
  query?: Exact<Query, Route>
  animationType?: string
}

const navigations = { navigateTo, redirectTo, reLaunch, switchTab }
export type NavigationKind = keyof typeof navigations
type Guard = (kind: NavigationKind, to: RouteDescriptor) => void

export const navigate: Guard = (kind, to) => navigations[kind](to)

const { TABBAR_home, TABBAR_course, TABBAR_job, TABBAR_learn, TABBAR_user } = TABBARKEYS

/** The tabs used to be separate pages, and links still use their old routes. */
const tabRoutes: Record<string, string> = {
  [$mRoutesConfig.INDEX]: TABBAR_home,
  [$mRoutesConfig.COURSE_INDEX]: TABBAR_course,
  [$mRoutesConfig.JOB_INDEX]: TABBAR_job,
  [$mRoutesConfig.LEARN_INDEX]: TABBAR_learn,
  [$mRoutesConfig.PERSON]: TABBAR_user,
}

/** There is no course tab in review mode: open the learning tab instead. */
const reviewedTab = (index: unknown) => (config.checkStatus && index === TABBAR_course ? TABBAR_learn : index)

function foldTabs(to: RouteDescriptor): RouteDescriptor {
  const tab = tabRoutes[to.route]
  if (tab) return { route: $mRoutesConfig.PAGE_HOME, query: { ...to.query, index: reviewedTab(tab) } }
  if (to.route !== $mRoutesConfig.PAGE_HOME || !to.query?.index) return to
  return { ...to, query: { ...to.query, index: reviewedTab(to.query.index) } }
}

/** The routes in banners, notifications and chats can contain a query ("/page?x=1"). */
function readOwnQuery(to: RouteDescriptor): RouteDescriptor {
  if (!to.route?.includes('?')) return to
  const { route, options } = parseAddress(to.route)
  return { ...to, route, query: { ...options, ...to.query } }
}

/** Converts old tab routes, and routes with a query, to the actual page and its parameters. */
export const resolveRoute = (to: RouteDescriptor): RouteDescriptor => foldTabs(readOwnQuery(to))

let callBack: Guard = () => {}

/** A page with its query parameters, to open later, for example from a code or a shared link. */
export const linkTo = <Key extends RouteKey, Query extends QueryOf<PagePath<Key>>>(
  key: Key,
  query?: Exact<Query, PagePath<Key>>,
): RouteDescriptor => ({ route: $mRoutesConfig[key], query: query as RouteDescriptor['query'] })

type Navigate = <Route extends string, Query extends QueryOf<Route>>(to: PageDescriptor<Route, Query>) => void

const through =
  (kind: NavigationKind): Navigate =>
  (to) =>
    callBack(kind, resolveRoute(to as RouteDescriptor))

export const $mRouter = {
  beforeEach(guard: Guard) {
    if (typeof guard === 'function') callBack = guard
  },
  push: through('navigateTo'),
  redirectTo: through('redirectTo'),
  reLaunch: through('reLaunch'),
  switchTab: through('switchTab'),
  back: (pages = 1) => navigateBack({ delta: pages }),
}

/** Opens a page by its route key. `pageOptions.ts` declares its query parameters. */
export function $goto<Key extends RouteKey, Query extends QueryOf<PagePath<Key>>>(
  key: Key,
  query?: Exact<Query, PagePath<Key>>,
): void {
  $mRouter.push(linkTo(key, query))
}

/** Opens the learner's classes: restarts the home page on its learning tab. */
export const goLearn = (): void => $mRouter.reLaunch({ route: $mRoutesConfig.LEARN_INDEX })
