import { FirstTab, laterTabs } from 'virtual:home-tabs'
import { computed, h, type Component } from 'vue'
import { appInfo } from '@/kernel_module/common/appInfo'
import { TAB_BAR, TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { isInIosReview } from '@/kernel_module/common/review'
import { $store } from '@/kernel_module/store'
import type { TabKey } from '../../../brands/brand'
import { laterPart } from './laterPart'
import IconCourse from '~icons/ri/book-open-line'
import IconCourseOn from '~icons/ri/book-open-fill'
import IconHome from '~icons/ri/home-5-line'
import IconHomeOn from '~icons/ri/home-5-fill'
import IconJob from '~icons/ri/seedling-line'
import IconJobOn from '~icons/ri/seedling-fill'
import IconLearn from '~icons/ri/graduation-cap-line'
import IconLearnOn from '~icons/ri/graduation-cap-fill'
import IconUser from '~icons/ri/user-3-line'
import IconUserOn from '~icons/ri/user-3-fill'

export type { TabKey }

export interface HomeTab {
  key: TabKey
  text: string
  icon: Component
  selectedIcon: Component
  body: Component
  /** preloads the tab's code; missing if that is part of the first screen */
  load?: () => Promise<unknown>
}

const circle = () => h('span', { class: 'page-circle late', role: 'status', 'aria-label': '加载中' })

function tab(key: TabKey, text: string, icon: Component, selectedIcon: Component): HomeTab {
  const load = laterTabs[key]
  return { key, text, icon, selectedIcon, load, body: load ? laterPart(load, circle) : FirstTab }
}

const allTabs: Record<TabKey, HomeTab> = {
  home: tab('home', TAB_BAR.home.default, IconHome, IconHomeOn),
  course: tab('course', TAB_BAR.course.default, IconCourse, IconCourseOn),
  job: tab('job', TAB_BAR.job.default, IconJob, IconJobOn),
  learn: tab('learn', TAB_BAR.learn.default, IconLearn, IconLearnOn),
  user: tab('user', '我的', IconUser, IconUserOn),
}

const REVIEWED: readonly TabKey[] = ['learn', 'user']

/** Teachers write to their classes on the start page. They have one even if the build has none for learners. */
const ownTabs = (): readonly TabKey[] =>
  $store.user.isTeacher && !appInfo.homeTabs.includes('home')
    ? ['home', ...appInfo.homeTabs]
    : appInfo.homeTabs

/** This build's tabs, from left to right. */
export const placedTabs = computed((): HomeTab[] => {
  const keys = ownTabs().filter((key) => !isInIosReview.value || REVIEWED.includes(key))
  // Without a start page, the course catalogue takes its place.
  return keys.map((key) =>
    key === 'course' && !keys.includes('home')
      ? { ...allTabs.course, text: '首页', icon: IconHome, selectedIcon: IconHomeOn }
      : allTabs[key],
  )
})

/** The tab named in the page's query, by its key or its former number; otherwise the first tab. */
export function wantedTab(index?: string): TabKey {
  const numbered = Object.entries(TAB_BAR).find(([, tab]) => String(tab.index) === index)?.[0]
  const key = numbered ?? index
  const tabs = placedTabs.value
  return tabs.find((tab) => tab.key === key)?.key ?? tabs[0]?.key ?? TABBARKEYS.TABBAR_user
}
