/*
 * Checks the page table against the route keys and the source files. It reads the sources as text,
 * so it must run from the project's root.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { pageByPath, pageRows, pageTable } from './pageTable'
import { $mRoutesConfig, type RouteKey } from './routes'

/**
 * The whitelist is a list of paths among the routes, so it is split off.
 */
const { whiteList, ...routes } = $mRoutesConfig

it('distinguishes keys by case, and allows a second key for the same page', () => {
  expect(whiteList).toContain(routes.agreement)
  expect(whiteList).not.toContain(routes.AGREEMENT)
  expect(pageByPath(routes.PRODUCTdETAILS)).toBe(pageByPath(routes.productDetails))
})

it('has unique keys, and no marks in place of a title', () => {
  const keys = pageTable.map(({ key }) => key).filter(Boolean)
  // Keeps a key whose first position isn't its own, which means a repeated one.
  expect(keys.filter((key, at) => keys.indexOf(key) !== at)).toEqual([])
  // A mark such as 'visitors' in the title's place would begin with a Latin letter.
  expect(pageRows.filter(([, [, title = '']]) => /^[a-z]/i.test(title))).toEqual([])
})

/**
 * Leaves out the two files that list the keys themselves, or every page would count as opened.
 */
const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
  (file) => /\.(vue|ts)$/.test(file) && !/common\/(pages|routes)\.ts$/.test(file),
)

it('every page that the app opens by key exists or at least has a title', () => {
  const names = files.flatMap((file) =>
    Array.from(
      readFileSync(`src/${file}`, 'utf8').matchAll(/(?:'|\$mRoutesConfig\.)(\w+)/g),
      ([, name]) => name as RouteKey,
    ),
  )
  const opened = pageRows.filter(([, [key]]) => names.includes(key as RouteKey))
  const nameless = opened.filter(([path, [, title]]) => !title && !files.includes(`${path.slice(1)}.vue`))
  // Fails if the pattern stops matching, when the next check would pass on an empty list.
  expect(opened.length).toBeGreaterThan(50)
  expect(nameless).toEqual([])
})
