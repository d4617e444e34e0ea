import { formatSeconds } from '@/kernel_module/utils/util'

export interface ExamRankRow {
  rank: number
  stuId: string
  stuName: string
  /** set for the learner's own row */
  me?: boolean | number | string
  /** seconds */
  useTime: number
  rightNum: number
  quesNum: number
  rightPercent: number
}

export interface ExamRankRecord {
  quesNum?: number
  joinNum?: number
  stuNum?: number
  stuId?: string
  list?: ExamRankRow[] | null
}

const DAY = 86_400

export const isMe = ({ me }: ExamRankRow): boolean => ['true', '1'].includes(String(me))

/** 5分12秒; past a day only the days count. */
export const showText = ({ useTime }: ExamRankRow): string =>
  useTime > DAY ? `超过${Math.floor(useTime / DAY)}天` : formatSeconds(useTime)
