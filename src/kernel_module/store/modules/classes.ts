import { defineStore } from 'pinia'
import { personal } from '../sessionEnd'
import type { ClassRecord, ScheduleRecord, StaffRecord } from '../types'

/**
 * The results of choosers in the teaching administration, for the page that opened them. Lists are copied, so that one
 * that was changed in place triggers an update.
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
