import { defineAsyncComponent, type Component } from 'vue'
import { appInfo } from '@/kernel_module/common/appInfo'
import { TAB_BAR, TABBARKEYS } from '@/kernel_module/common/baseInfo'
import { config } from '@/kernel_module/common/config'
import CourseTab from './course/courseTab.vue'
import IndexTab from './index/indexTab.vue'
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

export type TabKey = 'home' | 'course' | 'job' | 'learn' | 'user'

export interface HomeTab {
  key: TabKey
  text: string
  icon: Component
  selectedIcon: Component
  body: Component
}

/** What the home page asks of the body on show. */
export interface HomeBody {
  PullDownRefresh?: () => unknown
  ReachBottom?: () => unknown
}

const allTabs: Record<TabKey, HomeTab> = {
  home: {
    key: 'home',
    text: TAB_BAR.home.default,
    icon: IconHome,
    selectedIcon: IconHomeOn,
    body: IndexTab,
  },
  course: {
    key: 'course',
    text: TAB_BAR.course.default,
    icon: IconCourse,
    selectedIcon: IconCourseOn,
    body: CourseTab,
  },
  job: {
    key: 'job',
    text: TAB_BAR.job.default,
    icon: IconJob,
    selectedIcon: IconJobOn,
    body: defineAsyncComponent(() => import('./job/jobTab.vue')),
  },
  learn: {
    key: 'learn',
    text: TAB_BAR.learn.default,
    icon: IconLearn,
    selectedIcon: IconLearnOn,
    body: defineAsyncComponent(() => import('./learn/learnTab.vue')),
  },
  user: {
    key: 'user',
    text: '我的',
    icon: IconUser,
    selectedIcon: IconUserOn,
    body: defineAsyncComponent(() => import('./user/userTab.vue')),
  },
}

/** The tabs of this build, from left to right. A store's reviewer on an iPhone sees nothing for sale. */
export function placedTabs(platform: string): HomeTab[] {
  const hidden: TabKey[] = config.checkStatus && platform === 'ios' ? ['home', 'course', 'job'] : []
  const keys = appInfo.homeTabs.filter((key) => !hidden.includes(key))
  // Without a start page of its own, the course catalogue is the first thing a learner sees.
  return keys.map((key) =>
    key === 'course' && !keys.includes('home')
      ? { ...allTabs.course, text: '首页', icon: IconHome, selectedIcon: IconHomeOn }
      : allTabs[key],
  )
}

/** The tab that a page query names: by its key, or by its number of old. */
export function wantedTab(index: string | undefined, tabs: HomeTab[]): TabKey {
  const numbered = Object.entries(TAB_BAR).find(([, tab]) => String(tab.index) === index)?.[0]
  const key = numbered ?? index
  return tabs.find((tab) => tab.key === key)?.key ?? tabs[0]?.key ?? TABBARKEYS.TABBAR_user
}
