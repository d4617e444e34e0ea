import { onShow } from '@/phone/pages'
import type { Lesson } from './useLesson'
import type { LessonVideo } from './useLessonVideo'
import { isToldHere } from './useWatchReports'

/**
 * A recording that lies open here since yesterday may have been watched further on another phone: it goes on from there,
 * or its old place would take the place of the new one.
 */
export function useOtherPhone({ lesson, session }: Lesson, { video, place }: LessonVideo): void {
  const storedPlace = () => Number(lesson.value.lastWatchTime) || 0

  onShow(async () => {
    if (place() === undefined) return
    const before = storedPlace()
    await session.refresh()
    const now = storedPlace()
    if (now !== before && !isToldHere(lesson.value.scheduleId, now)) video.seek(now)
  })
}
