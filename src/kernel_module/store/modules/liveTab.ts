import { defineStore } from 'pinia'
import type { LiveExam } from '../types'
import { personal } from '../sessionEnd'

/** The exams of the current live lesson, by id. */
export const useLiveTabStore = personal(
  defineStore('liveTab', {
    state: () => ({ examMap: {} as Record<string, LiveExam> }),
    actions: {
      SET_EXAMMAP(exams: Record<string, LiveExam>) {
        this.examMap = exams
      },
    },
  }),
)
