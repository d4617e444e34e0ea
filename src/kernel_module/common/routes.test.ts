import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { pageByPath, pageRows, pageTable } from './pageTable'
import { $mRoutesConfig, type RouteKey } from './routes'

const { whiteList, ...routes } = $mRoutesConfig

it('keeps keys apart that differ only in their letters, and lets a second name open the same page', () => {
  expect(whiteList).toContain(routes.agreement)
  expect(whiteList).not.toContain(routes.AGREEMENT)
  expect(pageByPath(routes.PRODUCTdETAILS)).toBe(pageByPath(routes.productDetails))
})

it('has a key once, and no mark in the place of a title', () => {
  const keys = pageTable.map(({ key }) => key).filter(Boolean)
  expect(keys.filter((key, at) => keys.indexOf(key) !== at)).toEqual([])
  expect(pageRows.filter(([, [, title = '']]) => /^[a-z]/i.test(title))).toEqual([])
})

const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
  (file) => /\.(vue|ts)$/.test(file) && !/common\/(pages|routes)\.ts$/.test(file),
)

it('whatever the app opens by name has a page or at least a title', () => {
  const names = files.flatMap((file) =>
    Array.from(
      readFileSync(`src/${file}`, 'utf8').matchAll(/(?:'|\$mRoutesConfig\.)(\w+)/g),
      ([, name]) => name as RouteKey,
    ),
  )
  const opened = pageRows.filter(([, [key]]) => names.includes(key as RouteKey))
  const nameless = opened.filter(([path, [, title]]) => !title && !files.includes(`${path.slice(1)}.vue`))
  expect(opened.length).toBeGreaterThan(50)
  expect(nameless).toEqual([])
})
