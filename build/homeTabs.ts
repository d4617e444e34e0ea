import type { Plugin } from 'vite'
import type { HomeTab } from '../brands/brand.ts'

const NAME = 'virtual:home-tabs'

const files: Record<HomeTab, string> = {
  home: 'index/index-tab.vue',
  course: 'course/course-tab.vue',
  job: 'job/job-tab.vue',
  learn: 'learn/learn-tab.vue',
  user: 'user/user-tab.vue',
}

/** The tab that a build shows first comes with the first screen, and none of the others does. */
export function homeTabs(first: HomeTab): Plugin {
  const fileOf = (tab: HomeTab) => `'/src/pages/pageHome/${files[tab]}'`
  const others = (Object.keys(files) as HomeTab[]).filter((tab) => tab !== first)

  return {
    name: 'home-tabs',
    resolveId: (id) => (id === NAME ? `\0${NAME}` : undefined),
    load(id) {
      if (id !== `\0${NAME}`) return undefined
      const later = others.map((tab) => `  ${tab}: () => import(${fileOf(tab)}),`)
      return `export { default as FirstTab } from ${fileOf(first)}\nexport const laterTabs = {\n${later.join('\n')}\n}`
    },
  }
}
