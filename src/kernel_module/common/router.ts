/** The one road between pages. Start-up puts the login guard into it. */
import {
  getCurrentPages,
  MOST_PAGES,
  navigateBack,
  navigateTo,
  parseAddress,
  redirectTo,
  reLaunch,
  switchTab,
} from '@/phone/pages'
import { TABBARKEYS } from './baseInfo'
import { config } from './config'
import type { Exact, PagePath, QueryOf } from './pageQuery'
import { $mRoutesConfig, type RouteKey } from './routes'

export interface RouteDescriptor {
  route: string
  query?: Record<string, unknown>
  animationType?: string
}

/** One that names its page by `$mRoutesConfig`, and so takes the options of that page alone. */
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

/** The tabs were pages of their own once, and are still named by their old routes. */
const tabRoutes: Record<string, string> = {
  [$mRoutesConfig.INDEX]: TABBAR_home,
  [$mRoutesConfig.COURSE_INDEX]: TABBAR_course,
  [$mRoutesConfig.JOB_INDEX]: TABBAR_job,
  [$mRoutesConfig.LEARN_INDEX]: TABBAR_learn,
  [$mRoutesConfig.PERSON]: TABBAR_user,
}

/** In review mode there is no course tab: its visitors see the learning tab. */
const reviewedTab = (index: unknown) => (config.checkStatus && index === TABBAR_course ? TABBAR_learn : index)

function foldTabs(to: RouteDescriptor): RouteDescriptor {
  const tab = tabRoutes[to.route]
  if (tab) return { route: $mRoutesConfig.PAGE_HOME, query: { ...to.query, index: reviewedTab(tab) } }
  if (to.route !== $mRoutesConfig.PAGE_HOME || !to.query?.index) return to
  return { ...to, query: { ...to.query, index: reviewedTab(to.query.index) } }
}

/** Banners, notices and chats name pages by routes that carry a query of their own ("/page?x=1"). */
function readOwnQuery(to: RouteDescriptor): RouteDescriptor {
  if (!to.route?.includes('?')) return to
  const { route, options } = parseAddress(to.route)
  return { ...to, route, query: { ...options, ...to.query } }
}

/** The page that a descriptor means, whatever way it is written. */
export const resolveRoute = (to: RouteDescriptor): RouteDescriptor => foldTabs(readOwnQuery(to))

let callBack: Guard = () => {}

/** A page by its route key, with its options, for what opens it later: a code, a shared link. */
export const linkTo = <Key extends RouteKey, Query extends QueryOf<PagePath<Key>>>(
  key: Key,
  query?: Exact<Query, PagePath<Key>>,
): RouteDescriptor => ({ route: $mRoutesConfig[key], query: query as RouteDescriptor['query'] })

type Navigate = <Route extends string, Query extends QueryOf<Route>>(to: PageDescriptor<Route, Query>) => void

const through =
  (kindNow: () => NavigationKind): Navigate =>
  (to) =>
    callBack(kindNow(), resolveRoute(to as RouteDescriptor))

export const $mRouter = {
  beforeEach(guard: Guard) {
    if (typeof guard === 'function') callBack = guard
  },
  push: through(() => (getCurrentPages().length >= MOST_PAGES ? 'redirectTo' : 'navigateTo')),
  redirectTo: through(() => 'redirectTo'),
  reLaunch: through(() => 'reLaunch'),
  switchTab: through(() => 'switchTab'),
  back: (pages = 1) => navigateBack({ delta: pages }),
}
