/*
 * Runs literal answers through `normalize` and compares the whole result, so that a field changed
 * by accident fails a test too. What happens to a value depends on its field's name: the same 7
 * becomes text as `id` and stays a number as `total`.
 */
import { expect, test } from 'vitest'
import { normalize } from './normalize'

test('ids become text, but no other numbers do', () => {
  const answer = {
    id: 7,
    total: 7,
    paid: 1,
    records: [{ classesId: 8, relationIds: [9, 10], subjectIdList: ['11'], answers: [12] }],
  }
  expect(normalize(answer)).toStrictEqual({
    id: '7',
    total: 7,
    paid: 1,
    records: [{ classesId: '8', relationIds: ['9', '10'], subjectIdList: ['11'], answers: [12] }],
  })
})

test('nulls are removed at any depth, but not from lists of plain values', () => {
  const answer = {
    total: 0,
    isDone: false,
    name: null,
    teachers: null,
    records: [null, { id: '1', photo: null, tags: [null] }],
    answers: ['A', null, 'C'],
    pairs: [[1, null], null],
  }
  expect(normalize(answer)).toStrictEqual({
    total: 0,
    isDone: false,
    records: [{ id: '1', tags: [] }],
    answers: ['A', null, 'C'],
    pairs: [[1, null], null],
  })
  expect([null, '', 0, [null]].map((whole) => normalize(whole))).toStrictEqual([null, '', 0, []])
})

// Times with an offset move to UTC+8, if need be into the next day. Without one they count as
// school time already.
test.each([
  ['2026-12-28T11:30:00.000Z', '2026-12-28 19:30:00'],
  ['2026-12-28T20:00:00+00:00', '2026-12-29 04:00:00'],
  ['2026-12-28T19:30:00.000+0800', '2026-12-28 19:30:00'],
  ['2026-12-28T19:30:00', '2026-12-28 19:30:00'],
  ['2026-12-28 19:30:00', '2026-12-28 19:30:00'],
  ['19:30-21:00', '19:30-21:00'],
])('the time %s becomes %s, the time at the school', (given, shown) => {
  const answer = { records: [{ startTime: given, punchDays: [given] }] }
  expect(normalize(answer)).toEqual({ records: [{ startTime: shown, punchDays: [shown] }] })
})

test('texts that look like a time stay as they were typed', () => {
  const typed = '2026-12-28T11:30:00Z'
  const answer = { id: typed, messBody: typed, list: [{ userAnswer: typed }], answers: [typed] }
  expect(normalize(answer)).toEqual(answer)
})
