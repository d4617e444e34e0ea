import { type Flag, isNo } from '../utils/util'

/** The states of a lesson, as the gateway numbers them. */
export const NOT_BEGUN = 0
export const LIVE = 1
export const RECORDED = 2

export interface LessonFields {
  /** no: in a classroom */
  isOnLine?: Flag
  /** 1: live */
  scheduleType?: string | number
  state?: string | number
}

interface LessonTimes extends Pick<LessonFields, 'state'> {
  startTime?: string
  endTime?: string
}

/** When a lesson's state changes next. The state tells, not the phone's clock, which may be wrong. */
export const nextChange = ({ state, startTime, endTime }: LessonTimes): string | undefined =>
  [startTime, endTime][Number(state)]

/** What all pages call a lesson and its state. A lesson in a classroom has neither a stream nor a recording. */
export function describeLesson({ isOnLine, scheduleType, state }: LessonFields) {
  const isInClassroom = isNo(isOnLine)
  const states = isInClassroom ? ['未开始', '上课中', '已结束'] : ['未开始', '直播中', '看回放']
  const onlineKind = Number(scheduleType ?? 1) === 1 ? '直播课' : '视频课'
  return {
    kind: isInClassroom ? '面授课' : onlineKind,
    state: states[Number(state)],
    isInClassroom,
    isOnAir: !isInClassroom && Number(state) === LIVE,
    hasRecording: !isInClassroom && Number(state) === RECORDED,
  }
}
