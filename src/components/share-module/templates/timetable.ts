import { cdnUrl } from '@/kernel_module/common/config'
import {
  groupByClass,
  TIMETABLE_HEADS,
  type ClassGroup,
  type TimetableRow,
} from '@/kernel_module/utils/timetable'
import { loadImage, loadImages } from '@/phone/canvas'
import { pieceOf } from '@/phone/drawnText'
import type { Lettering, Pen } from '@/phone/pen'
import { drawPoster } from '../../poster/drawnPoster'
import type { DrawTemplate } from './template'

/** One dot per pixel: with two, a long week takes too long, and an iPhone's canvas stays blank. */
const SHARPNESS = 1
const WIDTH = 1366
const ROW = 75
/** margin of the coloured sheet, and of the white panel on it */
const MARGIN = 30
const LEFT = 2 * MARGIN
const RIGHT = WIDTH - LEFT
/** lower edge of the table's header; the plan's name and the dates are above it */
const HEADS_END = LEFT + 50 + 50 + ROW
const BAND = 0.25 * WIDTH + 100
const CODE = BAND - 100

const INK = '#343434'
const GREY = '#666666'

const SHARES = [0.15, 0.25, 0.15, 0.08, 0.08, 0.1, 0.09, 0.1]

const columns = SHARES.map((share, at) => ({
  left: LEFT + SHARES.slice(0, at).reduce((sum, part) => sum + part, 0) * (RIGHT - LEFT),
  width: share * (RIGHT - LEFT),
}))

const line = (pen: Pen, x: number, y: number, width: number, height: number) =>
  pen.fill('#666', x, y, width || 0.5, height || 0.5)

function writeIn(pen: Pen, column: number, text: unknown, y: number, size = 24) {
  const { left, width } = columns[column]
  const lettering: Lettering = { size, colour: INK, align: 'center', within: width }
  pen.write(String(text ?? ''), left + width / 2, y, lettering)
}

/** Breaks a long text into two lines, with `at` characters in the first. */
function writeLong(pen: Pen, column: number, text = '', end: number, longest: number, at = longest) {
  if (text.length <= longest) return writeIn(pen, column, text, end - 20)
  writeIn(pen, column, pieceOf(text, 0, at), end - 47.5)
  writeIn(pen, column, pieceOf(text, at), end - 10)
}

function drawLesson(pen: Pen, lesson: TimetableRow, end: number) {
  writeLong(pen, 1, lesson.scheduleName, end, 21, 18)
  writeIn(pen, 2, lesson.date, end - 47.5)
  writeIn(pen, 2, lesson.time, end - 10)
  const { day, liveDuration, lectureName, schuduleName, headTeacherName } = lesson
  const rest = [day, liveDuration, lectureName, schuduleName, headTeacherName]
  rest.forEach((text, at) => writeIn(pen, 3 + at, text, end - 20))
}

function drawTable(pen: Pen, groups: readonly ClassGroup[]) {
  TIMETABLE_HEADS.forEach((head, at) => writeIn(pen, at, head, HEADS_END - 10, 28))
  line(pen, LEFT, HEADS_END, RIGHT - LEFT, 0)

  let end = HEADS_END
  for (const { classesName, list } of groups) {
    writeLong(pen, 0, classesName, end + ROW, 10)
    list.forEach((lesson, at) => {
      end += ROW
      drawLesson(pen, lesson, end)
      const from = at < list.length - 1 ? columns[1].left : LEFT
      line(pen, from, end, RIGHT - from, 0)
    })
  }
  for (const { left } of [...columns, { left: RIGHT }]) line(pen, left, HEADS_END, 0, end - HEADS_END)
}

/** A week's lessons as a table, with the code that opens it below. */
export const timetable: DrawTemplate = async ({ params, data, qrcodeUrl }) => {
  const { beginDate, endDate } = params as { beginDate?: string; endDate?: string }
  const groups = asGroups(data as (ClassGroup | TimetableRow)[]).filter(({ list }) => list.length)
  const count = groups.reduce((sum, { list }) => sum + list.length, 0)
  // An empty week is as high as one with a lesson.
  const panel = (Math.max(1, count) + 1) * ROW + 160
  const height = panel + 2 * MARGIN + BAND
  const [{ header }, code] = await Promise.all([
    loadImages({ header: cdnUrl('/static/imgs/learn/timetable-header.png') }),
    loadImage(qrcodeUrl ?? ''),
  ])

  return drawPoster({ width: WIDTH, height, sharpness: SHARPNESS }, (pen) => {
    pen.fill('#f39800', 0, 0, WIDTH, height - BAND)
    pen.fill('#fff', MARGIN, MARGIN, WIDTH - 2 * MARGIN, panel)
    pen.picture(header, 0.125 * WIDTH, 18, 0.75 * WIDTH, 85)
    if (count) {
      const { planclassesName } = groups[0].list[0]
      const title: Lettering = { size: 34, colour: '#fff', align: 'center', within: 0.75 * WIDTH }
      pen.write(planclassesName, WIDTH / 2, 85, title)
      pen.write(`时间：${beginDate} 至 ${endDate}`, LEFT, 160, { size: 28, colour: GREY })
      drawTable(pen, groups)
    } else pen.write('暂无安排课次', LEFT, HEADS_END, { size: 28, colour: INK })

    pen.write('长按识别二维码', 50, height - CODE, { size: 36, colour: GREY })
    pen.write('进入小程序查看课程表', 50, height - CODE + 50, { size: 28, colour: '#999999' })
    pen.round(code, WIDTH - CODE - 50, height - CODE - 50, CODE)
  })
}

/** The page passes its lessons in groups, the gateway one by one. */
const asGroups = (lessons: readonly (ClassGroup | TimetableRow)[]): readonly ClassGroup[] =>
  lessons.every((lesson): lesson is ClassGroup => 'list' in lesson)
    ? lessons
    : groupByClass(lessons as TimetableRow[])
