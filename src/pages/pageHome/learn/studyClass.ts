import type { PlanClass } from '@/kernel_module/store/types'

export interface StudyTeacher {
  photo?: string
  realName?: string
}

/** A plan class that the learner belongs to. */
export interface StudyClass extends PlanClass {
  id: string
  startDate?: string
  endDate?: string
  teachers?: StudyTeacher[]
}

/** A class that everybody may watch. */
export interface PublicClass {
  id: string
  className: string
  cover?: string
  startTime?: string
  /** there is a lesson today */
  today?: boolean | string
}

export interface StudyClasses {
  planClasses?: StudyClass[]
  finishedPlanClasses?: StudyClass[]
  publicClass?: PublicClass | null
}

/** How dates are written on the learning tab: 2021.03.01. */
export const dotted = (date = '') => date.replaceAll('-', '.')
