import { watch } from 'vue'
import { onShow } from '@/phone/pages'
import type { Lesson } from './useLesson'
import type { LessonVideo } from './useLessonVideo'
import { isToldHere } from './useWatchReports'

/**
 * Another phone may have continued a recording that is still open here. Continue from its position, or this phone would
 * overwrite it.
 */
export function useOtherPhone({ lesson, session }: Lesson, { video, place }: LessonVideo): void {
  const storedPlace = () => Number(lesson.value.lastWatchTime) || 0

  onShow(() => {
    if (place() !== undefined) void session.refresh()
  })
  watch(storedPlace, (now) => {
    if (now && place() !== undefined && !isToldHere(lesson.value.scheduleId, now)) video.seek(now)
  })
}
