import { refDebounced, useIntervalFn } from '@vueuse/core'
import { computed, watch } from 'vue'
import { NOT_BEGUN, RECORDED } from '@/kernel_module/common/lessonState'
import { usePageInSight } from '@/kernel_module/tools/pages/inSight'
import { reloadWhenDue } from '@/kernel_module/tools/pages/newDay'
import { instantOf } from '@/kernel_module/utils/util'
import type { Lesson } from './useLesson'
import type { LessonVideo } from './useLessonVideo'

/** Milliseconds between checks: a late teacher may start any moment, a recording takes longer. */
const SOON = 30_000
const MINUTE = 60_000
/**
 * How long (ms) a live stream waits for data until it counts as broken. After the end of a lesson, its host may repeat
 * the last seconds for ever, so the stream plays in between.
 */
const STILL = 8000

/**
 * Polls the lesson's record while there is nothing to watch, because it may start, end, get its recording or move to
 * another address while the page is open.
 */
export function useLessonState(
  { lesson, status, session }: Lesson,
  { video, isLive, hasVideo }: LessonVideo,
): void {
  const isStill = refDebounced(
    computed(() => isLive.value && video.state.isWaiting),
    STILL,
  )
  const isBroken = computed(() => video.state.isFailed || isStill.value)
  const isVideoMissing = () => !!session.data.value && (!hasVideo.value || isBroken.value)

  const isInSight = usePageInSight()
  const period = computed(() => (status.value === RECORDED ? MINUTE : SOON))
  const { pause, resume } = useIntervalFn(session.refresh, period, { immediate: false })

  function follow() {
    const isEarly = status.value === NOT_BEGUN && instantOf(lesson.value.startTime) > Date.now()
    if (isInSight.value && isVideoMissing() && !isEarly) resume()
    else pause()
  }
  function ask() {
    follow()
    return session.refresh()
  }

  reloadWhenDue(() => (status.value === NOT_BEGUN ? [lesson.value.startTime] : []), ask)
  watch(session.data, follow)
  watch([isInSight, isBroken], () => (isInSight.value && isVideoMissing() ? ask() : pause()))
}
