/** What the pages of figures differ in: their cards, columns and calls. */
import { globel } from '@/kernel_module/api/globel'
import type { Path } from '@/kernel_module/api/path'
import type { FigureRow, FigureTotal } from '@/kernel_module/api/paths'
import type { TrackedEvent } from '@/kernel_module/lib/trackedEvents'
import type { Paged } from '@/kernel_module/utils/util'

export type FigureKind = 'open' | 'finish' | 'right' | 'start'

export interface Columns {
  names: [string, string, string]
  fields: ['stuName' | 'scheduleName', 'scheduleName' | 'sendTime' | 'startTime']
  state: 'isRead' | 'states' | 'score'
  /** what a yes and a no are called, in the order in which they can be filtered; a score has none */
  words?: [boolean, string][]
}

export interface Card {
  title: string
  icon: string
  /** "unread": what is missing of all */
  figure: 'total' | 'current' | 'missing' | 'rate'
}

/** What one tab shows. */
export interface Figure {
  title: string
  cards: Card[]
  columns: Columns
  /** of the cards; without one their figures come with the list */
  total?: Path<FigureTotal>
  list: Path<Paged<FigureRow> | FigureRow[] | (FigureTotal & { list?: FigureRow[] })>
  isPaged?: boolean
}

const card = (title: string, icon: string, figure: Card['figure']): Card => ({
  title,
  icon: `/static/imgs/tim/${icon}.png`,
  figure,
})

const read: Columns['words'] = [
  [true, '已读'],
  [false, '未读'],
]
const done: Columns['words'] = [
  [false, '未完成'],
  [true, '已完成'],
]
const signed: Columns['words'] = [
  [true, '已打卡'],
  [false, '未打卡'],
]

/** Who has opened the newest notice, on the chat page. */
export const messageColumns: Columns = {
  names: ['学员名称', '消息发送时间', '阅读状态'],
  fields: ['stuName', 'sendTime'],
  state: 'isRead',
  words: read,
}

export const byLesson: Record<FigureKind, Figure> = {
  open: {
    title: '学员明细',
    cards: [
      card('总学员数', 'xueyuanshu', 'total'),
      card('打开数', 'weidushu', 'current'),
      card('打开率', 'dakailv', 'rate'),
    ],
    columns: {
      names: ['学员名称', '课次名称', '阅读状态'],
      fields: ['stuName', 'scheduleName'],
      state: 'isRead',
      words: read,
    },
    total: globel.getGroupStudentTotalByScheduleId,
    list: globel.getGroupStudentByScheduleId,
    isPaged: true,
  },
  finish: {
    title: '学员明细',
    cards: [
      card('总学员数', 'xueyuanshu', 'total'),
      card('完课学员数', 'weiwankeshu', 'current'),
      card('完课率', 'wankelv', 'rate'),
    ],
    columns: {
      names: ['学员姓名', '课次名称', '是否完成'],
      fields: ['stuName', 'scheduleName'],
      state: 'states',
      words: done,
    },
    total: globel.getClassesCompleteTotalByStudentId,
    list: globel.getGroupScheduleCompleteList,
    isPaged: true,
  },
  right: {
    title: '学员明细',
    cards: [
      card('总学员数', 'xueyuanshu', 'total'),
      card('答题学员数', 'datixueyuanshu', 'current'),
      card('正确率', 'zhengquelv', 'rate'),
    ],
    columns: {
      names: ['学员名称', '课次名称', '正确率'],
      fields: ['stuName', 'scheduleName'],
      state: 'score',
    },
    total: globel.getGroupStudentRightTotalByScheduleId,
    list: globel.getGroupStudentRightListByScheduleId,
    isPaged: true,
  },
  start: {
    title: '学员明细',
    cards: [],
    columns: {
      names: ['学员姓名', '课次名称', '是否打卡'],
      fields: ['stuName', 'scheduleName'],
      state: 'states',
      words: signed,
    },
    list: globel.getGroupScheduleSignList,
    isPaged: true,
  },
}

export const byStudent: Record<FigureKind, Figure> = {
  open: {
    title: '课次明细',
    cards: [
      card('消息数', 'xiaoxishu', 'total'),
      card('未读数', 'weidushu', 'missing'),
      card('打开率', 'dakailv', 'rate'),
    ],
    columns: {
      names: ['课次名称', '消息发送时间', '阅读状态'],
      fields: ['scheduleName', 'sendTime'],
      state: 'isRead',
      words: read,
    },
    total: globel.getGroupMessageTotalByStudentId,
    list: globel.getGroupMessageListByStudentId,
  },
  finish: {
    title: '课次明细',
    cards: [
      card('课次数', 'kecishu', 'total'),
      card('未完课数', 'weiwankeshu', 'missing'),
      card('完课率', 'wankelv', 'rate'),
    ],
    columns: {
      names: ['课次名称', '上课时间', '是否完成'],
      fields: ['scheduleName', 'startTime'],
      state: 'states',
      words: done,
    },
    list: globel.getGroupStudentCompleteList,
  },
  right: {
    title: '正确率明细',
    cards: [card('课次数', 'kecishu', 'total'), card('正确率', 'zhengquelv', 'rate')],
    columns: {
      names: ['课次名称', '上课时间', '正确率'],
      fields: ['scheduleName', 'startTime'],
      state: 'score',
    },
    total: globel.getGroupRightTotalByStudentId,
    list: globel.getGroupRightListByStudentId,
  },
  start: {
    title: '课次明细',
    cards: [],
    columns: {
      names: ['课次名称', '上课时间', '是否打卡'],
      fields: ['scheduleName', 'startTime'],
      state: 'states',
      words: signed,
    },
    list: globel.getGroupStudentSignList,
  },
}

export const events: Record<FigureKind, TrackedEvent> = {
  open: 'stus_course_notice_watch',
  finish: 'stus_course_finish_watch',
  right: 'stus_course_accuracy_watch',
  start: 'stus_course_detail_watch',
}

/** Of a fraction, as the cards show it. */
export const rateText = (rate = 0) => `${(rate * 100).toFixed(2)}%`

/** Of a fraction, with no more digits than it has: 0.57 × 100 alone would be 56.99999999999999. */
export const scoreText = (score = 0) => `${Number((score * 100).toPrecision(12))}%`
