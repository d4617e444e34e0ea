import type { ExamRankRow } from '@/kernel_module/api/paths'
import { formatSeconds, isYes } from '@/kernel_module/utils/util'

const DAY = 86_400

export const isMe = ({ me }: ExamRankRow): boolean => isYes(me)

/** 5分12秒; from one day on, only the days. */
export const showText = ({ useTime }: ExamRankRow): string =>
  useTime > DAY ? `超过${Math.floor(useTime / DAY)}天` : formatSeconds(useTime)
