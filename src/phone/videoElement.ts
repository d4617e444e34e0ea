/** State and controls of a <video> for which the app draws its own buttons. */
import { useEventListener, useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, reactive, readonly, shallowRef } from 'vue'
import { onOnline } from './timing'
import { playAddress } from './video'

export interface VideoSource {
  /** Read again at every reconnect, because it may have expired: use a getter if it can change. */
  address: string
  /** for recordings: the second to start at */
  startAt?: number
  /** always starts at the present moment */
  isLive?: boolean
}

export interface VideoState {
  isPlaying: boolean
  /** The user has paused it. After other interruptions, such as a phone call, it continues by itself. */
  isStopped: boolean
  /** it should play, but has no picture yet */
  isWaiting: boolean
  /** The video has failed to play for a while. It retries by itself; `retry` does so at once. */
  isFailed: boolean
  /** in seconds; `length` is 0 until it is known and for live streams */
  place: number
  length: number
  rate: number
  /** 0 to 1; some phones only change it with their volume keys */
  volume: number
}

/** How long (ms) the video may wait without any data before it reconnects. */
const PATIENCE = 10_000
/** Pauses between attempts (ms); the last one repeats. */
const PAUSES = [300, 1000, 2000, 4000, 8000]
const FAILED_AFTER = 3
/**
 * How long (ms) to wait before reconnecting to a live stream that has ended: the teacher may have lost the connection.
 */
const ENDED = 30_000

/** Hosts without CORS: their videos play, but no frame can be captured. */
const closedHosts = new Set<string>()
const hostOf = (address: string) => new URL(address, location.href).origin

export type VideoControl = ReturnType<typeof useVideoElement>

/** `<video :ref="video.attach" playsinline />` */
export function useVideoElement() {
  const element = shallowRef<HTMLVideoElement | null>(null)
  const state = reactive<VideoState>({
    isPlaying: false,
    isStopped: false,
    isWaiting: false,
    isFailed: false,
    place: 0,
    length: 0,
    rate: 1,
    volume: 1,
  })
  let source: VideoSource | undefined
  let letGo = () => {}
  /** Whether the learner wants the video to play, even while the connection is down. */
  let isWanted = false
  /** attempts since it last played */
  let attempts = 0
  const pauseLength = () => (hasEnded() ? ENDED : PAUSES[Math.min(attempts, PAUSES.length) - 1])
  const retaking = useTimeoutFn(takeAgain, pauseLength, { immediate: false })
  const silence = useTimeoutFn(recover, PATIENCE, { immediate: false })

  function stopTimers() {
    retaking.stop()
    silence.stop()
  }

  function take(startAt = 0) {
    const video = element.value
    if (!video || !source) return
    letGo()
    stopTimers()
    const { address } = source
    // A frame can only be captured, for a question to the teacher, if the host allows CORS.
    video.crossOrigin = closedHosts.has(hostOf(address)) ? null : 'anonymous'
    letGo = playAddress(video, address, { startAt, failed: () => recover() })
    // A new source resets the playback rate to this default.
    video.defaultPlaybackRate = state.rate
    if (isWanted) start()
  }

  function start() {
    const video = element.value
    if (!video) return
    state.isWaiting = true
    silence.start()
    video.play().catch((error: Error) => {
      // Other errors mean that a new source has replaced this one. This one means that the browser wants a tap first.
      if (error.name !== 'NotAllowedError') return
      isWanted = false
      rest()
    })
  }

  function rest() {
    stopTimers()
    state.isWaiting = false
    state.isPlaying = false
  }

  /** Restarts a recording where it stopped, and a live stream at the present moment. */
  function takeAgain() {
    take(source?.isLive ? 0 : state.place)
  }

  /** Reconnects a broken stream, unless the video is paused. */
  function recover() {
    if (!source) return
    attempts += 1
    silence.stop()
    if (!isWanted) return
    state.isFailed = attempts > FAILED_AFTER
    state.isWaiting = true
    retaking.start()
  }

  /** A lesson that is over looks the same as one whose teacher has lost the connection. */
  const hasEnded = () => !!source?.isLive && !!element.value?.ended

  function endLive() {
    if (!hasEnded()) return
    attempts = FAILED_AFTER
    recover()
  }

  function fail() {
    const video = element.value
    if (!source || !video?.error) return
    const host = hostOf(source.address)
    if (!video.readyState && host !== location.origin) {
      if (video.crossOrigin) {
        closedHosts.add(host)
        return takeAgain()
      }
      // It fails without CORS, too, so the connection was the reason.
      closedHosts.delete(host)
    }
    recover()
  }

  function move() {
    const video = element.value
    if (!video || video.seeking || !video.readyState) return
    state.place = video.currentTime
  }

  function measure() {
    const { duration = 0 } = element.value ?? {}
    state.length = source?.isLive || !Number.isFinite(duration) ? 0 : duration
  }

  const events: [string | string[], () => void][] = [
    [
      'playing',
      () => {
        stopTimers()
        attempts = 0
        Object.assign(state, { isPlaying: true, isWaiting: false, isFailed: false })
      },
    ],
    [
      'waiting',
      () => {
        if (!isWanted) return
        state.isWaiting = true
        silence.start()
      },
    ],
    ['progress', () => silence.isPending.value && silence.start()],
    [
      'pause',
      () => {
        // A broken stream pauses by itself, and reconnects.
        if (element.value?.error || !element.value?.paused || hasEnded()) return
        isWanted = false
        rest()
      },
    ],
    ['ended', endLive],
    ['error', fail],
    [['timeupdate', 'seeked'], move],
    [['durationchange', 'loadedmetadata'], measure],
  ]
  for (const [names, listener] of events) useEventListener(element, names as 'play', listener)
  onOnline(() => state.isWaiting && takeAgain())

  function play() {
    state.isStopped = false
    if (isWanted && state.isPlaying) return
    isWanted = true
    const isStale = source?.isLive && element.value?.readyState
    if (isStale || attempts) takeAgain()
    else start()
  }

  /** Pauses the video until `resume`, for example while its page is covered. */
  function suspend() {
    isWanted = false
    element.value?.pause()
    rest()
  }

  function resume() {
    if (!state.isStopped) play()
  }

  function pause() {
    state.isStopped = true
    suspend()
  }

  function seek(seconds: number) {
    const video = element.value
    const place = Math.max(0, Math.min(seconds, state.length || seconds))
    state.place = place
    if (video && source && !source.isLive) video.currentTime = place
  }

  function setRate(rate: number) {
    state.rate = rate
    if (!element.value) return
    element.value.defaultPlaybackRate = rate
    element.value.playbackRate = rate
  }

  function setVolume(volume: number) {
    state.volume = volume
    if (element.value) element.value.volume = volume
  }

  function end() {
    suspend()
    source = undefined
    letGo()
  }
  onScopeDispose(end)

  return {
    state: readonly(state),
    attach(drawn: unknown) {
      if (drawn === element.value) return
      element.value = drawn as HTMLVideoElement | null
      if (drawn) takeAgain()
    },
    /** Plays another source at the same speed. The old length stays until the new one is known. */
    open(next: VideoSource) {
      source = next
      attempts = 0
      isWanted = true
      Object.assign(state, { place: next.startAt ?? 0, isFailed: false, isStopped: false })
      take(next.startAt)
    },
    play,
    pause,
    suspend,
    resume,
    seek,
    setRate,
    setVolume,
    retry() {
      state.isStopped = false
      isWanted = true
      // One attempt may fail before `isFailed` is set again, so that the learner sees a reaction to the tap.
      attempts = FAILED_AFTER - 1
      state.isFailed = false
      takeAgain()
    },
    end,
  }
}
