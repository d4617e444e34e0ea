import { expect, test } from 'vitest'
import { type Module, planFiles } from './sharedFiles'

const module = (importedIds: string[], dynamicallyImportedIds: string[] = []): Module => ({
  importedIds,
  dynamicallyImportedIds,
  code: 'x'.repeat(100),
})

/**
 * The files for 30 pages and 30 modules that import each other in a row: page 0 needs all 30, page 1 needs 29, and so on.
 * The first screen also loads the modules in `alone` by themselves.
 */
function filesOf(alone: number[] = []): number[][] {
  const row = Array.from({ length: 30 }, (_, at) => at)
  const later = [...row.map((at) => `page${at}`), ...alone.map((at) => `shared${at}`)]
  const graph = new Map([
    ['main', module(['vue'], later)],
    ['vue', module([])],
    ...row.map((at) => [`page${at}`, module([`shared${at}`])] as const),
    ...row.map((at) => [`shared${at}`, module([at < 29 ? `shared${at + 1}` : 'vue'])] as const),
  ])
  const files = planFiles((id) => graph.get(id)!, 'main')
  return files.map((ids) => ids.map((id) => Number(id.replace('shared', ''))).toSorted((a, b) => a - b))
}

test('a page that shares 29 modules with others loads them in at most 20 files', () => {
  const files = filesOf()
  expect(files.length).toBeLessThanOrEqual(20)
  expect(files.flat().toSorted((a, b) => a - b)).toEqual(Array.from({ length: 29 }, (_, at) => at + 1))
})

test('no two files import each other, even if a page then needs more files', () => {
  const alone = [2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28]
  for (const modules of filesOf(alone)) expect(modules).toHaveLength(1)
})
