import { expect, it } from 'vitest'
import { contrast, readable } from './theme'

const channels = (hex: string) =>
  [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as [number, number, number]

it.each(['#0081ff', '#ffd000', '#ff7a00', '#19c37d', '#e91e63', '#ffffff'])(
  'white text is readable on the accent of a brand in %s',
  (colour) => {
    expect(contrast(channels(readable(colour)), [255, 255, 255])).toBeGreaterThanOrEqual(4.5)
  },
)

it('leaves a colour that is dark enough as the school knows it', () => {
  expect(readable('#1b3a8f')).toBe('#1b3a8f')
})
