/*
 * Tries touches on both sides of the limits: on a 390 x 700 screen the menu still fits at x 240
 * and y 500, and one pixel more flips it.
 */
import { expect, it } from 'vitest'
import { placeMenu } from './placeMenu'

it.each([
  // touch, corner of the menu, corner it grows from
  [[100, 100], [100, 100], 'left top'],
  [[240, 500], [240, 500], 'left top'],
  [[241, 100], [91, 100], 'right top'],
  [[100, 501], [100, 301], 'left bottom'],
  [[389, 699], [239, 499], 'right bottom'],
])('places a menu of 150 x 200 for a touch at %j', ([touchX, touchY], [x, y], origin) => {
  const place = placeMenu({ x: touchX, y: touchY }, { width: 150, height: 200 }, { width: 390, height: 700 })
  expect(place).toEqual({ x, y, origin })
})
