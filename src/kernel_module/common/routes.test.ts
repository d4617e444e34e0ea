import { expect, it } from 'vitest'
import { pageByPath, pageTable } from './pageTable'
import { $mRoutesConfig } from './routes'

const { whiteList, ...routes } = $mRoutesConfig

it('lets visitors into pages that exist under exactly that path', () => {
  const known = new Set([...Object.values(routes), ...pageTable.map(({ path }) => path)])
  expect(whiteList.filter((path) => !known.has(path))).toEqual([])
})

it("keeps keys apart that differ only in their letters' case", () => {
  expect(whiteList).toContain(routes.agreement)
  expect(whiteList).not.toContain(routes.AGREEMENT)
  expect(pageByPath(routes.PRODUCTdETAILS)).toBe(pageByPath(routes.productDetails))
})
