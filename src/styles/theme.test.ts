/*
 * Checks that the theme's colours keep text legible: accents adjusted by `readable` against white,
 * and the text colours in the stylesheet against `ground`. The limit of 4.5 is the WCAG AA minimum
 * for normal text.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { contrast, readable } from './theme'

const channels = (hex: string) =>
  [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as [number, number, number]

it.each(['#0081ff', '#ffd000', '#ff7a00', '#19c37d', '#e91e63', '#ffffff'])(
  'white text is readable on the accent colour derived from %s',
  (colour) => {
    expect(contrast(channels(readable(colour)), [255, 255, 255])).toBeGreaterThanOrEqual(4.5)
  },
)

it('every text colour is readable on cards and on the page background', () => {
  const tokens = readFileSync('src/styles/tokens.css', 'utf8')
  // The colon after the name keeps `text` from matching `--text-body`. A token that is missing or
  // isn't a six-digit colour makes `exec` return null, so the test throws.
  const valueOf = (name: string) => channels(new RegExp(`--${name}: (#\\w{6});`).exec(tokens)![1])
  for (const text of ['text', 'text-body', 'text-secondary', 'urgent', 'error', 'good'])
    expect(contrast(valueOf(text), valueOf('ground')), text).toBeGreaterThanOrEqual(4.5)
})

it('leaves a colour unchanged that is dark enough', () => {
  expect(readable('#1b3a8f')).toBe('#1b3a8f')
})
