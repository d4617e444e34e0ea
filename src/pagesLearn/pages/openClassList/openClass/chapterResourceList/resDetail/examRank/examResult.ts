import type { ExamRankRow } from '@/kernel_module/api/paths'
import { formatSeconds } from '@/kernel_module/utils/util'

const DAY = 86_400

export const isMe = ({ me }: ExamRankRow): boolean => ['true', '1'].includes(String(me))

/** 5分12秒; past a day only the days count. */
export const showText = ({ useTime }: ExamRankRow): string =>
  useTime > DAY ? `超过${Math.floor(useTime / DAY)}天` : formatSeconds(useTime)
