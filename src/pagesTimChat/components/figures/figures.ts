/** The cards, columns and endpoints of all pages with figures. */
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import type { FigureRow, FigureTotal } from '@/kernel_module/api/paths'
import type { TrackedEvent } from '@/kernel_module/lib/trackedEvents'
import type { Paged } from '@/kernel_module/utils/util'

export type FigureKind = 'open' | 'finish' | 'right' | 'start'

export interface Columns {
  names: [string, string, string]
  fields: ['stuName' | 'scheduleName', 'scheduleName' | 'sendTime' | 'startTime']
  state: 'isRead' | 'states' | 'signIn' | 'score'
  /** texts for true and false, in the order of the filter; scores have none */
  words?: [boolean, string][]
}

export interface Card {
  title: string
  icon: string
  /** "missing": total minus current */
  figure: 'total' | 'current' | 'missing' | 'rate'
}

/** The content of one tab. */
export interface Figure {
  title: string
  cards: Card[]
  columns: Columns
  /** endpoint for the cards; without one, the list includes their figures */
  total?: Path<FigureTotal>
  list: Path<Paged<FigureRow> | FigureRow[] | (FigureTotal & { list?: FigureRow[] })>
  /** how the list is paged; "own": the gateway decides the page size */
  pages?: 'asked' | 'own'
}

const card = (title: string, icon: string, figure: Card['figure']): Card => ({
  title,
  icon: `/static/imgs/tim/${icon}.png`,
  figure,
})

/** The last column, by kind of figure. */
const states: Record<FigureKind, Pick<Columns, 'state' | 'words'> & { name: string }> = {
  open: {
    name: '阅读状态',
    state: 'isRead',
    words: [
      [true, '已读'],
      [false, '未读'],
    ],
  },
  finish: {
    name: '是否完成',
    state: 'states',
    words: [
      [false, '未完成'],
      [true, '已完成'],
    ],
  },
  right: { name: '正确率', state: 'score' },
  start: {
    name: '是否打卡',
    state: 'states',
    words: [
      [true, '已打卡'],
      [false, '未打卡'],
    ],
  },
}

const students = (kind: FigureKind, name = '学员名称'): Pick<Figure, 'title' | 'columns'> => ({
  title: '学员明细',
  columns: {
    names: [name, '课次名称', states[kind].name],
    fields: ['stuName', 'scheduleName'],
    ...states[kind],
  },
})

const lessons = (kind: FigureKind, title = '课次明细'): Pick<Figure, 'title' | 'columns'> => ({
  title,
  columns: {
    names: ['课次名称', kind === 'open' ? '消息发送时间' : '上课时间', states[kind].name],
    fields: ['scheduleName', kind === 'open' ? 'sendTime' : 'startTime'],
    ...states[kind],
  },
})

/** Who has read the latest notice, for the chat page. */
export const messageColumns: Columns = {
  names: ['学员名称', '消息发送时间', '阅读状态'],
  fields: ['stuName', 'sendTime'],
  ...states.open,
}

export const byLesson: Record<FigureKind, Figure> = {
  open: {
    ...students('open'),
    cards: [
      card('总学员数', 'xueyuanshu', 'total'),
      card('打开数', 'weidushu', 'current'),
      card('打开率', 'dakailv', 'rate'),
    ],
    total: globel.getGroupStudentTotalByScheduleId,
    list: globel.getGroupStudentByScheduleId,
    pages: 'asked',
  },
  finish: {
    ...students('finish', '学员姓名'),
    cards: [
      card('总学员数', 'xueyuanshu', 'total'),
      card('完课学员数', 'weiwankeshu', 'current'),
      card('完课率', 'wankelv', 'rate'),
    ],
    total: globel.getClassesCompleteTotalByStudentId,
    list: globel.getGroupScheduleCompleteList,
    pages: 'asked',
  },
  right: {
    ...students('right'),
    cards: [
      card('总学员数', 'xueyuanshu', 'total'),
      card('答题学员数', 'datixueyuanshu', 'current'),
      card('正确率', 'zhengquelv', 'rate'),
    ],
    total: globel.getGroupStudentRightTotalByScheduleId,
    list: globel.getGroupStudentRightListByScheduleId,
    pages: 'asked',
  },
  start: {
    ...students('start', '学员姓名'),
    cards: [],
    list: globel.getGroupScheduleSignList,
    pages: 'asked',
  },
}

export const byStudent: Record<FigureKind, Figure> = {
  open: {
    ...lessons('open'),
    cards: [
      card('消息数', 'xiaoxishu', 'total'),
      card('未读数', 'weidushu', 'missing'),
      card('打开率', 'dakailv', 'rate'),
    ],
    total: globel.getGroupMessageTotalByStudentId,
    list: globel.getGroupMessageListByStudentId,
  },
  finish: {
    ...lessons('finish'),
    cards: [
      card('课次数', 'kecishu', 'total'),
      card('未完课数', 'weiwankeshu', 'missing'),
      card('完课率', 'wankelv', 'rate'),
    ],
    list: globel.getGroupStudentCompleteList,
  },
  right: {
    ...lessons('right', '正确率明细'),
    cards: [card('课次数', 'kecishu', 'total'), card('正确率', 'zhengquelv', 'rate')],
    total: globel.getGroupRightTotalByStudentId,
    list: globel.getGroupRightListByStudentId,
  },
  start: { ...lessons('start'), cards: [], list: globel.getGroupStudentSignList },
}

/** A student's attendance in a class. */
export const attendance: Figure = {
  title: '课次明细',
  columns: { ...lessons('start').columns, state: 'signIn' },
  cards: [
    card('课次数', 'kecishu', 'total'),
    card('缺课数', 'quekeshu', 'missing'),
    card('到课率', 'daokelv', 'rate'),
  ],
  total: globel.getClassesSignInTotalByStudentId,
  list: globel.getClassesSignInListByStudentId,
  pages: 'own',
}

export const events: Record<FigureKind, TrackedEvent> = {
  open: 'stus_course_notice_watch',
  finish: 'stus_course_finish_watch',
  right: 'stus_course_accuracy_watch',
  start: 'stus_course_detail_watch',
}

/** Row key for these lists. Without both ids, a row can't be told from another student's or lesson's. */
export const keyOfRow = ({ stuId, scheduleId, sendTime }: FigureRow) =>
  stuId && scheduleId ? [stuId, scheduleId, sendTime].join() : undefined

/** Formats a fraction for the cards. */
export const rateText = (rate = 0) => `${(rate * 100).toFixed(2)}%`

/** Formats a fraction without rounding errors: 0.57 × 100 would be 56.99999999999999. */
export const scoreText = (score = 0) => `${Number((score * 100).toPrecision(12))}%`
