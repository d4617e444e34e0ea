// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { getSystemInfoSync } from '@/phone/device'
import { headerHeight } from './services'

it('the header height for pages matches the real one', () => {
  const tokens = readFileSync('src/styles/tokens.css', 'utf8')
  // If the token is missing or written differently, `height` is undefined, the sum below becomes
  // NaN and the check fails, so a changed declaration can't pass unnoticed.
  const [, height] = /--header-height: calc\(var\(--safe-top\) \+ (\d+)px\)/.exec(tokens) ?? []
  const phone = { ...getSystemInfoSync(), statusBarHeight: 20 }
  expect(headerHeight(phone).CustomBar).toBe(20 + Number(height))
})
