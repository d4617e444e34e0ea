import { expect, test } from 'vitest'
import { rateText, scoreText } from './figures'

test.each([
  [0.57, '57.00%', '57%'],
  [0.285, '28.50%', '28.5%'],
  [1, '100.00%', '100%'],
  [undefined, '0.00%', '0%'],
])('%s shows as %s on a card and as %s in a row', (fraction, onCard, inRow) => {
  expect([rateText(fraction), scoreText(fraction)]).toEqual([onCard, inRow])
})
