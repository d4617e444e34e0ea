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
  const video = useVideoElement()
  prepareStreams()
  const awake = useKeepAwake()
  const sources = computed(() => lesson.value.list ?? [])
  const isLive = computed(() => status.value === LIVE)
  const hasVideo = computed(() => sources.value.length > 0 && (isLive.value || status.value === RECORDED))
  const chosenType = ref<string>()
  /** The chosen quality or server, with the address from the lesson's latest record. */
  const source = computed(() => {
    if (!hasVideo.value) return undefined
    return sources.value.find(({ type }) => type === chosenType.value) ?? sources.value[0]
  })

  let isShown = false

  function open(place: number) {
    video.open({
      get address() {
        return source.value?.url ?? ''
      },
      startAt: isLive.value ? 0 : place,
      isLive: isLive.value,
    })
    // The response may have arrived after the learner opened another page.
    if (!isShown) video.suspend()
  }

  /** Switches to another quality or server, and keeps the position. */
  function changeSource({ type }: LessonSource) {
    chosenType.value = type
    open(video.state.place)
  }

  const begin = () => (hasVideo.value ? open(Number(lesson.value.lastWatchTime) || 0) : video.end())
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
    const { place, isPlaying, isWaiting } = video.state
    setStorage('isNeedVideoPlayer', true)
    setStorage('activityStatus', status.value)
    setStorage('videoUrl', source.value.url)
    setStorage('currentTime', place)
    setStorage('isVideoStopped', !isPlaying && !isWaiting)
  }

  /** How the small window has left the video. */
  let left: { currentTime?: number; isStopped?: boolean } = {}

  useBus('timeUpdate', (now) => {
    if (latest !== video) return
    if (isShown) moveTo(now.currentTime)
    else left = now
  })

  const ownPlace = () => (!isLive.value && video.state.length > 0 ? video.state.place : undefined)
  /** The position when the page was hidden. The video's own still changes a little after the pause. */
  const hiddenAt = ref<number>()

  function moveTo(seconds?: number) {
    if (seconds !== undefined && !isLive.value) video.seek(seconds)
  }

  onShow(() => {
    isShown = true
    hiddenAt.value = undefined
    latest = video
    awake.hold()
    if (!source.value) return
    const { currentTime, isStopped = video.state.isStopped } = left
    left = {}
    moveTo(currentTime)
    if (isStopped || isSeen()) video.pause()
    else video.play()
  })
  onHide(() => {
    isShown = false
    hiddenAt.value = ownPlace()
    awake.release()
    handOver()
    video.suspend()
  })
  onUnload(() => {
    removeStorage('isNeedVideoPlayer')
    if (latest === video) latest = undefined
    awake.release()
    video.end()
  })

  return {
    video,
    source,
    sources,
    isLive,
    hasVideo,
    changeSource,
    /** undefined if there is no recording with a position; while the page is hidden, that of the small window */
    place: () => left.currentTime ?? hiddenAt.value ?? ownPlace(),
  }
}

export type LessonVideo = ReturnType<typeof useLessonVideo>
