import { computed, onScopeDispose, watch } from 'vue'
import { NOT_BEGUN, RECORDED } from '@/kernel_module/common/lessonState'
import { atNextInstant } from '@/kernel_module/tools/pages/newDay'
import { instantOf } from '@/kernel_module/utils/util'
import { onHide, onShow } from '@/phone/pages'
import type { Lesson } from './useLesson'
import type { LessonVideo } from './useLessonVideo'

/** A teacher who is late comes any moment, a recording takes its time (ms). */
const SOON = 30_000
const MINUTE = 60_000

/**
 * A lesson begins, ends, and has its recording some time later, all while its page is open: asks how far it is for as
 * long as there is nothing to see.
 */
export function useLessonState(
  { lesson, status, session }: Lesson,
  { video, isLive, hasVideo }: LessonVideo,
): void {
  const isBroken = computed(() => isLive.value && video.state.isFailed)
  const isAwaited = () => !!session.data.value && (!hasVideo.value || isBroken.value)

  let isInSight = false
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)

  function wait() {
    stop()
    const isEarly = status.value === NOT_BEGUN && instantOf(lesson.value.startTime) > Date.now()
    if (!isInSight || isEarly || !isAwaited()) return
    timer = setTimeout(ask, status.value === RECORDED ? MINUTE : SOON)
  }
  const ask = () => session.refresh().then(wait)

  atNextInstant(() => (status.value === NOT_BEGUN ? [lesson.value.startTime] : []), ask)
  watch(session.data, wait)
  watch(isBroken, (isNow) => isNow && isInSight && ask())
  onShow(() => {
    isInSight = true
    if (isAwaited()) void ask()
  })
  onHide(() => {
    isInSight = false
    stop()
  })
  onScopeDispose(stop)
}
