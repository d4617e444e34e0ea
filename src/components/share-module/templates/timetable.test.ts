/*
 * Checks which texts the timetable writes. Picture loading and the canvas are replaced, so the
 * draw callback runs at once against a pen that records texts and ignores shapes.
 */
import { expect, test, vi } from 'vitest'
import { timetable } from './timetable'

const written: string[] = []
vi.mock('@/phone/canvas', () => ({ loadImage: async () => ({}), loadImages: async () => ({}) }))
vi.mock('../../poster/drawnPoster', () => ({
  drawPoster: async (sheet: object, draw: (pen: object) => void) => {
    draw({ fill() {}, picture() {}, round() {}, write: (text: string) => written.push(text) })
    return sheet
  },
}))

const lesson = {
  planclassesName: '护考全程系统班',
  scheduleName: '第一讲',
  date: '03月09日',
  time: '',
  day: '',
}
/**
 * Each argument is the lesson list of one class, named after its index: the second class is 班级1.
 */
const week = (...lessons: object[][]) => ({
  params: { beginDate: '2026-03-09', endDate: '2026-03-15' },
  data: lessons.map((list, at) => ({ classesId: `${at}`, classesName: `班级${at}`, list })),
  qrcodeUrl: '',
})

test.each([
  ['a class without lessons is left out', week([], [lesson]), '班级1', '班级0'],
  ['a week without lessons says so', week([], []), '暂无安排课次', '班级0'],
])('%s', async (_what, record, shown, missing) => {
  // The list is shared by all cases, so texts of the previous one must go first.
  written.length = 0
  await timetable(record as never)
  expect(written).toContain(shown)
  expect(written).not.toContain(missing)
})
