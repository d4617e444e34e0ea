import { computed, ref, watch } from 'vue'
import type { LessonSource } from '@/kernel_module/api/paths'
import { LIVE, RECORDED } from '@/kernel_module/common/lessonState'
import { useBus } from '@/phone/bus'
import { useKeepAwake } from '@/phone/keepAwake'
import { onHide, onShow, onUnload } from '@/phone/pages'
import { removeStorage, setStorage } from '@/phone/storage'
import { prepareStreams } from '@/phone/video'
import { useVideoElement, type VideoControl } from '@/phone/videoElement'
import type { Lesson } from './useLesson'

/** Seconds before the end from which a recording counts as watched. */
const END = 5

/** The video of the lesson that was last visible. "timeUpdate" events are for this one, not for lessons below it. */
let latest: VideoControl | undefined

/**
 * The lesson's video, from where the learner left it. While other pages cover the player, it continues there in a small
 * window (`video-player`). That window reads from the storage what to play, and reports its position with "timeUpdate".
 * With `isAlone`, there is no such window.
 */
export function useLessonVideo({ lesson, status }: Lesson, { isAlone = false } = {}) {
  const element = useVideoElement()
  /** The learner has paused the video. After other interruptions, such as a phone call, it continues by itself. */
  let isStopped = false
  const noting = (stops: boolean, act: () => void) => () => {
    isStopped = stops
    act()
  }
  const video: VideoControl = {
    ...element,
    play: noting(false, element.play),
    retry: noting(false, element.retry),
    pause: noting(true, element.pause),
  }
  prepareStreams()
  const awake = useKeepAwake()
  const source = ref<LessonSource>()
  const sources = computed(() => lesson.value.list ?? [])
  const isLive = computed(() => status.value === LIVE)
  const hasVideo = computed(() => sources.value.length > 0 && (isLive.value || status.value === RECORDED))

  let isShown = false

  function open(next: LessonSource, startAt = 0) {
    source.value = next
    isStopped = false
    video.open({ address: next.url, startAt, isLive: isLive.value })
    // The response may have arrived after the learner opened another page.
    if (!isShown) element.pause()
  }

  /** Switches to another quality or server, and keeps the position. */
  const changeSource = (next: LessonSource) => open(next, isLive.value ? 0 : video.state.place)

  function begin() {
    const [first] = sources.value
    if (hasVideo.value && first)
      return open(first, isLive.value ? 0 : Number(lesson.value.lastWatchTime) || 0)
    source.value = undefined
    video.end()
  }
  // Polling the lesson must not restart a video that is playing.
  watch(() => (hasVideo.value ? status.value : undefined), begin)

  const isSeen = () => video.state.length > 0 && video.state.place > video.state.length - END
  watch(
    () => video.state.length,
    () => isSeen() && video.seek(0),
    { once: true },
  )

  /**
   * Hands the video over to the small window of the page that covers this one. This also replaces the video of another
   * lesson.
   */
  function handOver() {
    if (isAlone || !source.value) return removeStorage('isNeedVideoPlayer')
    setStorage('isNeedVideoPlayer', true)
    setStorage('activityStatus', status.value)
    setStorage('videoUrl', source.value.url)
    setStorage('currentTime', video.state.place)
  }

  /** The small window's last position. */
  let moved: number | undefined

  useBus('timeUpdate', ({ currentTime }) => {
    if (latest !== video || isLive.value || currentTime === undefined) return
    if (isShown) video.seek(currentTime)
    else moved = currentTime
  })
  onShow(() => {
    isShown = true
    latest = video
    awake.hold()
    if (!source.value) return
    const goesOn = !isStopped || moved !== undefined
    if (moved !== undefined) video.seek(moved)
    moved = undefined
    if (goesOn && !isSeen()) video.play()
  })
  onHide(() => {
    isShown = false
    awake.release()
    handOver()
    element.pause()
  })
  onUnload(() => {
    removeStorage('isNeedVideoPlayer')
    if (latest === video) latest = undefined
    awake.release()
    video.end()
  })

  const hasPlace = () => !isLive.value && video.state.length > 0

  return {
    video,
    source,
    sources,
    isLive,
    hasVideo,
    changeSource,
    /** undefined if there is no recording with a position */
    place: () => (hasPlace() ? video.state.place : undefined),
  }
}

export type LessonVideo = ReturnType<typeof useLessonVideo>
