import { shallowRef } from 'vue'
import type { PageFile } from 'virtual:page-files'
import type { PageMark } from './kernel_module/common/pages'
import { pageByPath } from './kernel_module/common/pageTable'
import { $mRoutesConfig } from './kernel_module/common/routes'
import { firstScreen } from './kernel_module/tools/firstScreen'
import First from './pages/pageHome/pageHome.vue'
import type { PageSource } from './phone/pages'

/** Shown for pages in `pages.ts` that have no file yet. */
const loadAbsent = () => import('./components/page-absent/page-absent.vue')

/** Titles, marks and loaders of all pages. The first screen needs none of them, so they load after it. */
const files = shallowRef<Record<string, PageFile>>()

async function loadFiles() {
  files.value ??= (await import('virtual:page-files')).pageFiles
  return files.value
}
void firstScreen.then(loadFiles).catch(() => {})

/** The home page is part of the first screen's code. Its mark is repeated here, because `files` loads later. */
const home: PageSource = { load: async () => ({ default: First }), canPullDown: true }

async function loadPage(path: string): Promise<unknown> {
  const { [path]: file } = await loadFiles()
  return (file?.load ?? loadAbsent)()
}

/** A page for developers, to try out all share pop-ups. Releases don't contain it. */
const workshop =
  import.meta.env.MODE === 'production'
    ? undefined
    : { load: () => import('./development/sharing.vue'), title: '分享弹窗' }

export function findPage(path: string): PageSource | undefined {
  if (workshop && path === '/development/sharing') return workshop
  if (path === $mRoutesConfig.PAGE_HOME) return home
  if (!pageByPath(path)) return undefined
  const has = (mark: PageMark) => files.value?.[path]?.marks.includes(mark)
  return {
    load: () => loadPage(path),
    get title() {
      return files.value?.[path]?.title
    },
    get canPullDown() {
      return has('pullDown')
    },
    get isLandscape() {
      return has('landscape')
    },
    get canTurn() {
      return has('turns')
    },
  }
}
