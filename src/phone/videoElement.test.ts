// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, type EffectScope } from 'vue'
import { useVideoElement, type VideoControl } from './videoElement'

/** happy-dom doesn't play media: the tests fire the player's events. */
const player = document.createElement('video')
player.play = async () => {}
player.pause = player.load = () => {}
/** Called whenever the source is loaded. */
const taken = vi.fn()
// With `readyState` 4, `fail` skips its CORS check and goes straight to `recover`.
Object.defineProperties(player, {
  src: { set: taken },
  crossOrigin: { value: null, writable: true },
  readyState: { value: 4, configurable: true },
})
const tell = (event: string) => player.dispatchEvent(new Event(event))

let scope: EffectScope
let video: VideoControl
// `attach` finds no source yet, so it loads nothing. The listeners are bound by a watcher, so a
// tick must pass before the tests fire events. `open` then makes the first load.
beforeEach(async () => {
  vi.useFakeTimers()
  taken.mockClear()
  scope = effectScope()
  video = scope.run(useVideoElement)!
  video.attach(player)
  await nextTick()
  video.open({ address: 'https://school.test/lesson.mp4' })
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

test('a slow connection is waited for while data arrives; a silent one is reconnected', () => {
  for (let second = 0; second < 60; second += 5) {
    tell('progress')
    vi.advanceTimersByTime(5000)
  }
  expect(taken).toHaveBeenCalledTimes(1)
  // The last data came 5 s ago, so `silence` runs out in 5 s and the reload follows 300 ms later.
  // Another would come at 16.3 s, beyond these 15.
  vi.advanceTimersByTime(15_000)
  expect(taken).toHaveBeenCalledTimes(2)
})

test('a video that breaks while paused reloads when it is played', () => {
  tell('playing')
  video.pause()
  Object.defineProperty(player, 'error', { value: {}, configurable: true })
  tell('error')
  // `recover` has counted the attempt but started no timer. As `attempts` is now 1, `play` reloads
  // instead of just starting.
  vi.advanceTimersByTime(60_000)
  expect(taken).toHaveBeenCalledTimes(1)
  video.play()
  expect(taken).toHaveBeenCalledTimes(2)
})

test('after a tap on "retry", the video shows that it is loading, even if the first attempt fails at once', () => {
  Object.defineProperty(player, 'error', { value: {}, configurable: true })
  const fail = () => {
    tell('error')
    // Covers the pause before the reload (at most 4 s here), but ends before the 10 s of
    // `PATIENCE` that follow it, so each call counts as one attempt.
    vi.advanceTimersByTime(10_000)
  }
  for (let attempt = 0; attempt < 4; attempt++) fail()
  expect(video.state.isFailed).toBe(true)
  video.retry()
  tell('error')
  expect(video.state).toMatchObject({ isFailed: false, isWaiting: true })
  fail()
  expect(video.state.isFailed).toBe(true)
})

test("a connection that was down at first doesn't keep frames from being captured later", () => {
  Object.defineProperties(player, { error: { value: {}, configurable: true }, readyState: { value: 0 } })
  tell('error')
  expect(player.crossOrigin, 'the host may not allow CORS').toBeNull()
  // The first error marked the host as closed and reloaded without CORS. Failing again removes
  // that mark, so the reload after 300 ms asks for CORS again.
  tell('error')
  vi.advanceTimersByTime(1000)
  expect(player.crossOrigin).toBe('anonymous')
})

test('a live stream that has ended shows as failed, and reconnects after 30 s', () => {
  video.open({ address: 'https://school.test/live.mp4', isLive: true })
  tell('playing')
  taken.mockClear()
  Object.defineProperties(player, {
    ended: { value: true, configurable: true },
    paused: { value: true, configurable: true },
  })
  // Ignored because the stream has ended, so the video is still wanted. `ended` then raises
  // `attempts` from 3 to 4, which shows the failure at once.
  tell('pause')
  tell('ended')
  expect(video.state.isFailed).toBe(true)
  vi.advanceTimersByTime(29_000)
  expect(taken).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(taken).toHaveBeenCalledOnce()
  Object.defineProperty(player, 'ended', { value: false })
})
