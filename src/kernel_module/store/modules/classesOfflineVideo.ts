import { useEventListener } from '@vueuse/core'
import { defineStore } from 'pinia'
import { computed } from 'vue'
import type { LessonSession } from '@/kernel_module/api/paths'
import { getStored } from '@/phone/storage'
import { persistent } from '../persistent'
import { useUserStore } from './user'

/** A lesson with the data that its player had when it was downloaded. */
export interface OfflineLesson extends LessonSession {
  activityId: string
  classesId: string
  planclassesId: string
  scheduleId: string
  /** the school that it belongs to */
  oid?: string
  /** 2: it plays on the video service's own page */
  pushType?: number | string
}

interface OfflineClass {
  classesName: string
  scheduleList: OfflineLesson[]
}

export type ClassMap = Record<string, OfflineClass>

const KEY = 'classVideoMapAllUser'

/** The lessons that each learner has downloaded on this phone, by class. A logout keeps them. */
export const useOfflineVideoStore = defineStore('classesOfflineVideo', () => {
  const classVideoMapAllUser = persistent(KEY, {})
  // Otherwise, two browser windows would overwrite each other's downloads.
  useEventListener(window, 'storage', ({ key }) => {
    if (key === KEY) classVideoMapAllUser.value = getStored(KEY, {})
  })
  const owner = () => String(useUserStore().userInfo.id ?? '')
  const classVideoMap = computed((): ClassMap => classVideoMapAllUser.value[owner()] ?? {})

  function keep(classes: ClassMap) {
    classVideoMapAllUser.value = { ...classVideoMapAllUser.value, [owner()]: classes }
  }

  function PUSH_CLASSES_MAP(added: {
    key: string
    classes: { classesName: string }
    schedule: OfflineLesson
  }) {
    const { key, classes, schedule } = added
    const scheduleList = [...(classVideoMap.value[key]?.scheduleList ?? []), schedule]
    keep({ ...classVideoMap.value, [key]: { ...classes, scheduleList } })
  }

  function SET_ClASSES_SCHEDULE_LIST({ key, scheduleList }: { key: string; scheduleList: OfflineLesson[] }) {
    const known = classVideoMap.value[key]
    if (known) keep({ ...classVideoMap.value, [key]: { ...known, scheduleList } })
  }

  function DELETE_CLASSES_MAP(key: string) {
    const { [key]: _gone, ...others } = classVideoMap.value
    keep(others)
  }

  /** Whether any learner still has this recording: the phone stores each one only once. */
  const isListed = (vid: string) =>
    Object.values(classVideoMapAllUser.value)
      .flatMap((classes = {}) => Object.values(classes))
      .some(({ scheduleList }) => scheduleList.some(({ plVid }) => plVid === vid))

  return { classVideoMap, isListed, PUSH_CLASSES_MAP, SET_ClASSES_SCHEDULE_LIST, DELETE_CLASSES_MAP }
})
