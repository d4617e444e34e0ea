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
import { $mRoutesConfig } from './routes'

export interface RouteDescriptor {
  route: string
  query?: Record<string, unknown>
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

export const $mRouter = {
  beforeEach(guard: Guard) {
    if (typeof guard === 'function') callBack = guard
  },
  push: (to: RouteDescriptor) =>
    callBack(getCurrentPages().length >= MOST_PAGES ? 'redirectTo' : 'navigateTo', resolveRoute(to)),
  redirectTo: (to: RouteDescriptor) => callBack('redirectTo', resolveRoute(to)),
  reLaunch: (to: RouteDescriptor) => callBack('reLaunch', resolveRoute(to)),
  switchTab: (to: RouteDescriptor) => callBack('switchTab', resolveRoute(to)),
  back: (pages = 1) => navigateBack({ delta: pages }),
}
