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
