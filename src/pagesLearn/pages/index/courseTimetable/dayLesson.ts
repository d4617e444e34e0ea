/** A lesson in the timetable. The next page gets the whole record. */
export interface DayLesson {
  scheduleId: string
  scheduleName: string
  /** as it is shown */
  scheduleTime?: string
  /** 1: live */
  scheduleType?: string | number
  classesId?: string
  classesName?: string
  planclassesId?: string
  activityId?: string
  /** 0: in a classroom */
  isOnLine?: number
  pushType?: number
}

/** The day's lessons of one plan class or class. */
export interface DayGroup {
  planclassesName?: string
  classesName?: string
  scheduleVOList?: DayLesson[]
}
