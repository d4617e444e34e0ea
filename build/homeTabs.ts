import type { Plugin } from 'vite'
import type { TabKey } from '../brands/brand.ts'

const NAME = 'virtual:home-tabs'

const files: Record<TabKey, string> = {
  home: 'index/index-tab.vue',
  course: 'course/course-tab.vue',
  job: 'job/job-tab.vue',
  learn: 'learn/learn-tab.vue',
  user: 'user/user-tab.vue',
}

/** `virtual:home-tabs`: the build's first tab is part of the first screen's code, the others load when they are opened. */
export function homeTabs(first: TabKey): Plugin {
  const fileOf = (tab: TabKey) => `'/src/pages/pageHome/${files[tab]}'`
  const others = (Object.keys(files) as TabKey[]).filter((tab) => tab !== first)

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
