import { defineStore } from 'pinia'
import { personal } from '../sessionEnd'
import type { ClassRecord, ScheduleRecord, StaffRecord } from '../types'

/**
 * What the choosers of the teaching administration hand back to the page that opened them. Each list is copied, so
 * that one changed in place counts as a new one.
 */
export const useClassesStore = personal(
  defineStore('classes', {
    state: () => ({
      relateClasses: [] as ClassRecord[],
      relateTeacher: [] as StaffRecord[],
      relateSchedule: [] as ScheduleRecord[],
    }),
    actions: {
      updateRelateClasses(classes: ClassRecord[]) {
        this.relateClasses = [...classes]
      },
      updateRelateTeacher(teachers: StaffRecord[]) {
        this.relateTeacher = [...teachers]
      },
      updateRelateSchedule(schedules: ScheduleRecord[]) {
        this.relateSchedule = [...schedules]
      },
    },
  }),
)
