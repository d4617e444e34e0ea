import { shallowRef } from 'vue'
import type { PageFile } from 'virtual:page-files'
import type { PageMark } from './kernel_module/common/pages'
import { pageByPath } from './kernel_module/common/pageTable'
import { $mRoutesConfig } from './kernel_module/common/routes'
import { firstScreen } from './kernel_module/tools/firstScreen'
import First from './pages/pageHome/pageHome.vue'
import type { PageSource } from './phone/pages'

/** Pages that the table names and no file holds open with their title and a plain sentence. */
const loadAbsent = () => import('./components/page-absent/page-absent.vue')

/** What the pages are called and where their code lies: the first screen, which most starts show, does without. */
const files = shallowRef<Record<string, PageFile>>()

async function loadFiles() {
  files.value ??= (await import('virtual:page-files')).pageFiles
  return files.value
}
void firstScreen.then(loadFiles).catch(() => {})

/** The home page waits for neither: it comes with the first screen, and its row's mark stands here as well. */
const home: PageSource = { load: async () => ({ default: First }), canPullDown: true }

async function loadPage(path: string): Promise<unknown> {
  const { [path]: file } = await loadFiles()
  return (file?.load ?? loadAbsent)()
}

/** For whoever builds the app. A brand's build knows nothing of it. */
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
