/** A video with controls of the app's own: what it is doing, and what can be asked of it. */
import { useEventListener, useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, reactive, readonly, shallowRef } from 'vue'
import { onOnline } from './timing'
import { playAddress } from './video'

export interface VideoSource {
  address: string
  /** of a recording: the second to begin at */
  startAt?: number
  /** begins at the present moment, whenever it is taken up */
  isLive?: boolean
}

export interface VideoState {
  isPlaying: boolean
  /** it should play and has no picture yet */
  isWaiting: boolean
  /** The video could not be played for a while. It goes on trying; `retry` tries at once. */
  isFailed: boolean
  /** in seconds; the length is 0 until it is known, and for what is live */
  place: number
  length: number
  rate: number
  /** 0 to 1; some phones leave it to their own keys */
  volume: number
}

/** How long it may stand still without any data (ms) before the stream is taken up anew. */
const PATIENCE = 10_000
/** Pauses between attempts (ms); the last one is kept to. */
const PAUSES = [300, 1000, 2000, 4000, 8000]
const FAILED_AFTER = 3
/** The pause (ms) before a live stream that has ended is looked for again: its teacher may have lost the line. */
const ENDED = 30_000

/** Hosts that play, but don't let others read their pictures. */
const closedHosts = new Set<string>()
const hostOf = (address: string) => new URL(address, location.href).origin

export type VideoControl = ReturnType<typeof useVideoElement>

/** `<video :ref="video.attach" playsinline />` */
export function useVideoElement() {
  const element = shallowRef<HTMLVideoElement | null>(null)
  const state = reactive<VideoState>({
    isPlaying: false,
    isWaiting: false,
    isFailed: false,
    place: 0,
    length: 0,
    rate: 1,
    volume: 1,
  })
  let source: VideoSource | undefined
  let letGo = () => {}
  /** Whether the learner wants it to play, whatever the line does. */
  let isWanted = false
  /** since it last played */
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
    // Only a picture that its host gives away can be sent with a question.
    video.crossOrigin = closedHosts.has(hostOf(address)) ? null : 'anonymous'
    letGo = playAddress(video, address, { startAt, failed: () => recover() })
    // A new source would begin at the normal speed.
    video.defaultPlaybackRate = state.rate
    if (isWanted) start()
  }

  function start() {
    const video = element.value
    if (!video) return
    state.isWaiting = true
    silence.start()
    video.play().catch((error: Error) => {
      // Another source has taken its place, or the browser wants a tap first.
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

  /** A recording where it stopped, a live one at the present moment. */
  function takeAgain() {
    take(source?.isLive ? 0 : state.place)
  }

  /** Takes a broken stream up again, as soon as somebody wants to see it. */
  function recover() {
    if (!source) return
    attempts += 1
    silence.stop()
    if (!isWanted) return
    state.isFailed = attempts > FAILED_AFTER
    state.isWaiting = true
    retaking.start()
  }

  /** Nothing tells a lesson that is over from a line that broke at the teacher's. */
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
      // The video does not play that way, either: the line was the reason.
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
        // A broken stream stops by itself, and is taken up again.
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
    if (isWanted && state.isPlaying) return
    isWanted = true
    const isStale = source?.isLive && element.value?.readyState
    if (isStale || attempts) takeAgain()
    else start()
  }

  function pause() {
    isWanted = false
    element.value?.pause()
    rest()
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
    pause()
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
    /** Plays this; the speed stays. */
    open(next: VideoSource) {
      source = next
      attempts = 0
      isWanted = true
      Object.assign(state, { place: next.startAt ?? 0, length: 0, isFailed: false })
      take(next.startAt)
    },
    play,
    pause,
    seek,
    setRate,
    setVolume,
    retry() {
      isWanted = true
      // The tap is seen to be answered, also where the first attempt fails at once.
      attempts = FAILED_AFTER - 1
      state.isFailed = false
      takeAgain()
    },
    end,
  }
}
