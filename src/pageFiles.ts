import files from 'virtual:page-files'
import { pageByPath } from './kernel_module/common/pageTable'
import type { PageSource } from './phone/pages'

/** Pages that the table names and no file holds open with their title and a plain sentence. */
const loadAbsent = () => import('./components/page-absent/page-absent.vue')

export function findPage(path: string): PageSource | undefined {
  const record = pageByPath(path)
  if (!record) return undefined
  const { title, marks } = record
  const load = files[path]
  if (!load) return { load: loadAbsent, title }
  return {
    load,
    title,
    canPullDown: marks.includes('pullDown'),
    isLandscape: marks.includes('landscape'),
    canTurn: marks.includes('turns'),
  }
}
