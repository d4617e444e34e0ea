/*
 * Lays out stacks of several sizes and turns them both ways, comparing the front index and its
 * place with worked-out values. With 4 photos the middle is 2, so a right turn leads to 1 and a
 * left turn to 3.
 */
import { expect, it } from 'vitest'
import { useTeacherStack } from './useTeacherStack'

it.each([
  { count: 1, middle: 0, toTheRight: 0, toTheLeft: 0 },
  { count: 2, middle: 1, toTheRight: 0, toTheLeft: 0 },
  { count: 4, middle: 2, toTheRight: 1, toTheLeft: 3 },
  { count: 5, middle: 2, toTheRight: 1, toTheLeft: 3 },
])(
  'with $count photos, a turn brings the neighbour to the front',
  ({ count, middle, toTheRight, toTheLeft }) => {
    for (const [direction, next] of [
      ['right', toTheRight],
      ['left', toTheLeft],
    ] as const) {
      const { places, cardCur, front, layOut, turn } = useTeacherStack()
      layOut(count)
      expect(cardCur.value).toBe(middle)
      turn(direction)
      expect(cardCur.value).toBe(next)
      expect(places.value[next]).toEqual({ mLeft: 0, zIndex: front.value })

      // One turn is done already, so count - 1 more complete the circle.
      for (let times = 1; times < count; times++) turn(direction)
      expect(cardCur.value).toBe(middle)
    }
  },
)

it('does not turn without photos', () => {
  const { places, cardCur, layOut, turn } = useTeacherStack()
  layOut(0)
  turn('left')
  expect([places.value, cardCur.value]).toEqual([[], 0])
})
