/** How much a phone has to load. `npm run speed` measures how long it takes. */
import { readFileSync } from 'node:fs'
import { brotliCompressSync } from 'node:zlib'
import type { Manifest } from 'vite'
import { expect, test } from './support/app'

const MOST_KILOBYTES = 88
const MOST_FILES = 25

function readBuild(folder: string) {
  const chunks: Manifest = JSON.parse(readFileSync(`${folder}/.vite/manifest.json`, 'utf8'))
  const names = Object.keys(chunks)
  const importsOf = (chunk: string) => {
    // A set also iterates over what is added during the loop, so this follows imports to any depth
    // and ends even with a cycle. The chunk itself is in the result only if a cycle leads back to
    // it. Dynamic imports are not followed.
    const imports = new Set(chunks[chunk].imports)
    for (const other of imports) for (const next of chunks[other].imports ?? []) imports.add(next)
    return imports
  }
  const first = names.filter((name) => chunks[name].isEntry)
  /** The scripts and styles that must have loaded before these chunks can run. */
  const filesOf = (wanted: string[]) => {
    // Chunks that share a dependency count its files once, thanks to the set.
    const needed = wanted.flatMap((chunk) => [chunk, ...importsOf(chunk)])
    return new Set(needed.flatMap((chunk) => [chunks[chunk].file, ...(chunks[chunk].css ?? [])]))
  }
  return { names, first, importsOf, filesOf }
}

test('the first screen needs little script and style', ({ appFolder }) => {
  const { first, filesOf } = readBuild(appFolder)
  // Each file is compressed on its own, as it would be sent, and the sizes are added up.
  const sizes = Array.from(
    filesOf(first),
    (file) => brotliCompressSync(readFileSync(`${appFolder}/${file}`)).length,
  )
  const kilobytes = Math.round(sizes.reduce((sum, size) => sum + size) / 1024)
  expect(kilobytes, 'KB, compressed').toBeLessThanOrEqual(MOST_KILOBYTES)
})

test('no page needs many files, and no file imports itself', ({ appFolder }) => {
  const { names, first, importsOf, filesOf } = readBuild(appFolder)
  const pages = names.filter((name) => /^src\/pages\w*\/.*\.vue$/.test(name))
  // The entry is loaded before a page, so its files count for each page too.
  const counts = pages.map((page) => ({ page, count: filesOf([...first, page]).size }))
  const [fullest] = counts.toSorted((a, b) => b.count - a.count)
  expect(fullest.count, fullest.page).toBeLessThanOrEqual(MOST_FILES)
  // Finds cycles: a chunk is among its own imports only when it reaches itself.
  expect(names.filter((name) => importsOf(name).has(name))).toEqual([])
})
