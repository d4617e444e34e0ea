/*
 * Checks how two grips, before and after a gesture, turn one placement of a picture into the next.
 * x and y are offsets from the centre of a square 295 wide, which the picture must always cover.
 */
import { expect, test } from 'vitest'
import { gripOf, moved, type Grip } from './cropping'

const start = { x: 0, y: 0, zoom: 1 }
/**
 * A spread of 0 means one finger, which moves the picture without zooming.
 */
const at = (x: number, y: number, spread = 0): Grip => ({ x, y, spread })
/** Twice as wide as high: 590 × 295 at zoom 1. */
const wide = { width: 2000, height: 1000 }

// At zoom 1, x can reach (590 − 295) / 2 = 147.5 and y only 0. At zoom 2, the point 50 right of
// the centre would land at 100, so x becomes −50 to keep it under the fingers.
test.each([
  ['moves with a finger', at(0, 0), at(60, 0), { x: 60, y: 0, zoom: 1 }],
  ['always covers the square', at(0, 0), at(400, 90), { x: 147.5, y: 0, zoom: 1 }],
  ['zooms around the fingers', at(50, 0, 100), at(50, 0, 225), { x: -50, y: 0, zoom: 2 }],
  ['zooms up to 2.5 times', at(0, 0, 10), at(0, 0, 900), { x: 0, y: 0, zoom: 2.5 }],
  ['never gets smaller than the square', at(0, 0, 300), at(0, 0, 10), { x: 0, y: 0, zoom: 1 }],
])('a picture %s', (_, from, to, placement) => {
  expect(moved(wide, start, from, to)).toEqual(placement)
})

test("zooming out at the picture's edge keeps the square covered", () => {
  const atEdge = moved(wide, { x: 0, y: 0, zoom: 2 }, at(0, 0), at(900, 900))
  expect(atEdge).toEqual({ x: 442.5, y: 147.5, zoom: 2 })
  // Zoom 1 has narrower limits than zoom 2, so the old offsets of 442.5 and 147.5 must shrink with
  // it.
  expect(moved(wide, atEdge, at(0, 0, 200), at(0, 0, 75))).toEqual({ x: 147.5, y: 0, zoom: 1 })
})

test('a grip has the midpoint of two fingers and their distance', () => {
  expect(gripOf([{ x: 10, y: 10 }])).toEqual({ x: 10, y: 10, spread: 0 })
  expect(
    gripOf([
      { x: 0, y: 0 },
      { x: 30, y: 40 },
    ]),
  ).toEqual({ x: 15, y: 20, spread: 50 })
})
