import { pageByPath } from './kernel_module/common/pageTable'
import { $mRoutesConfig } from './kernel_module/common/routes'
import First from './pages/pageHome/pageHome.vue'
import type { PageSource } from './phone/pages'

/** Pages that the table names and no file holds open with their title and a plain sentence. */
const loadAbsent = () => import('./components/page-absent/page-absent.vue')

/** The list of the pages' files grows with them: the first screen, which most starts show, does without it. */
async function loadPage(path: string): Promise<unknown> {
  if (path === $mRoutesConfig.PAGE_HOME) return { default: First }
  const { default: files } = await import('virtual:page-files')
  return (files[path] ?? loadAbsent)()
}

/** For whoever builds the app. A brand's build knows nothing of it. */
const workshop =
  import.meta.env.MODE === 'production'
    ? undefined
    : { load: () => import('./development/sharing.vue'), title: '分享弹窗' }

export function findPage(path: string): PageSource | undefined {
  if (workshop && path === '/development/sharing') return workshop
  const record = pageByPath(path)
  if (!record) return undefined
  const { title, marks } = record
  return {
    load: () => loadPage(path),
    title,
    canPullDown: marks.includes('pullDown'),
    isLandscape: marks.includes('landscape'),
    canTurn: marks.includes('turns'),
  }
}
