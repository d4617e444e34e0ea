/*
 * Builds the app in memory and counts the scripts and styles that each page needs, together with
 * those of the entry. The imports of each chunk are followed to their end, which also reveals
 * cycles.
 */
import { expect, test } from '@playwright/test'
import { build, type Rolldown } from 'vite'

const MOST_FILES = 25

test('no page needs many files, and no file imports itself', async () => {
  const built = await build({ mode: 'demonstration', logLevel: 'error', build: { write: false } })
  const { output } = built as Rolldown.RolldownOutput
  const chunks = new Map(output.flatMap((file) => (file.type === 'chunk' ? [[file.fileName, file]] : [])))
  /** All scripts that this one imports, and their styles. */
  const needed = (fileName: string) => {
    // The set grows while it is iterated, so indirect imports are reached as well.
    const files = new Set(chunks.get(fileName)!.imports)
    for (const file of files) for (const other of chunks.get(file)?.imports ?? []) files.add(other)
    const styles = [fileName, ...files].flatMap((file) => [...chunks.get(file)!.viteMetadata!.importedCss])
    return new Set([...files, ...styles])
  }
  const files = Array.from(chunks.keys())
  const first = files.filter((file) => chunks.get(file)!.isEntry)
  const pages = files.filter((file) =>
    /\/src\/pages\w*\/.*\.vue$/.test(chunks.get(file)!.facadeModuleId ?? ''),
  )
  const counts = pages.map((page) => {
    // The page and the entries are added by hand, because needed leaves out the chunk that it
    // starts from.
    const count = new Set([page, ...needed(page), ...first, ...first.flatMap((file) => [...needed(file)])])
      .size
    return { page, count }
  })
  const [fullest] = counts.toSorted((a, b) => b.count - a.count)
  console.log(`${fullest.count} files for ${fullest.page} (at most ${MOST_FILES})`)
  // Lists all pages above the limit, not just the fullest one.
  expect(counts.filter(({ count }) => count > MOST_FILES)).toEqual([])
  expect(files.filter((file) => needed(file).has(file))).toEqual([])
})
