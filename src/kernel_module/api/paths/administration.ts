/*
 * Names the gateway paths for managing classes, plan classes and their schedules. Only the two
 * detail requests are cast to `Path`, so `AnswerOf` gives `unknown` for the others. Some constants
 * share one path, as adding and listing do, so the path alone doesn't tell which request is meant.
 */
import type { Path } from '../path'

export interface ClassDetail {
  id: string
  className?: string
  lecturerName?: string
  cover?: string
}

export interface ScheduleDetail {
  id: string
  scheduleName?: string
  /** date and time, separated by a space */
  startTime?: string
  endTime?: string
}

// Administration of classes
export const addClasses = '/b/classes/wxmp/classes'
export const getClassesList = '/b/classes/wxmp/classes'
/**
 * With the id 7, `withId` makes "/b/classes/wxmp/classes/7": it drops the final slash before it
 * joins.
 */
export const getClassesDetail = '/b/classes/wxmp/classes/' as Path<ClassDetail>
export const deleteClasses = '/b/classes/wxmp/classes/delete'
export const completeClasses = '/b/classes/wxmp/classes/update/complete/'
export const addPlanclasses = '/b/classes/wxmp/planclasses'
export const getPlanclasses = '/b/classes/wxmp/planclasses'
export const getPlanclassesDetail = '/b/classes/wxmp/planclasses/'
export const getPlanclassesInfo = '/b/classes/wxmp/planclasses/'
export const getPlanclassesClasses = '/b/classes/wxmp/planclasses/classes/'
export const deletePlanclasses = '/b/classes/wxmp/planclasses/delete'
export const getPlanclassesStuList = '/b/classes/wxmp/planclasses/students/'
export const updatePlanclasses = '/b/classes/wxmp/planclasses/update'
export const completePlanclasses = '/b/classes/wxmp/planclasses/update/complete/'
export const planclassesClasses = '/b/classes/wxmp/planclassesClasses'
export const addSchedule = '/b/classes/wxmp/schedule'
/**
 * Same path as `addSchedule`, but only this constant carries a response type.
 */
export const getClassesSchedule = '/b/classes/wxmp/schedule' as Path<ScheduleDetail>
export const updateSchedule = '/b/classes/wxmp/schedule/update'
