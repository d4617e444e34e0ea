// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { pauseAll, shareSound } from './soundFocus'

// The listeners on the document catch the two videos once they are in the DOM. `voice` is never
// appended, so it needs its own call.
shareSound(document)

/** happy-dom doesn't play media. These players fire the events that real ones would. */
function createPlayer(tag: 'audio' | 'video', { muted = false } = {}) {
  const player = document.createElement(tag)
  let isPlaying = false
  const change = (to: boolean) => {
    // The state changes before the event, because `claim` reads `paused` while it handles "play".
    isPlaying = to
    player.dispatchEvent(new Event(to ? 'play' : 'pause'))
  }
  // An own property hides the element's built-in getter, so `claim` and `pauseAll` see the
  // simulated state.
  Object.defineProperty(player, 'paused', { get: () => !isPlaying })
  player.play = async () => change(true)
  player.pause = () => change(false)
  player.muted = muted
  return player
}

const video = createPlayer('video')
const silent = createPlayer('video', { muted: true })
const voice = createPlayer('audio')
document.body.append(video, silent)
shareSound(voice)

const sounding = () => [video, silent, voice].map(({ paused }) => !paused)

// One test unmutes `silent`, so it is muted again here. The "pause" events also make `soundFocus`
// forget the player that sounded last.
beforeEach(() => {
  silent.muted = true
  for (const player of [video, silent, voice]) player.pause()
})

test('starting one player pauses the one before', async () => {
  await voice.play()
  await video.play()
  expect(sounding()).toEqual([true, false, false])
  await voice.play()
  expect(sounding()).toEqual([false, false, true])
})

test("a muted video doesn't pause other players until it is unmuted", async () => {
  await voice.play()
  await silent.play()
  expect(sounding()).toEqual([false, true, true])
  silent.muted = false
  silent.dispatchEvent(new Event('volumechange'))
  expect(sounding()).toEqual([false, true, false])
})

test('players pause when their page goes out of sight, unless they are independent', async () => {
  const book = createPlayer('audio')
  shareSound(book, { isIndependent: true })
  for (const player of [video, voice, book]) {
    await player.play()
    await silent.play()
    pauseAll()
    // `pauseAll` finds the videos in the DOM, but `voice` only as the player that sounds now.
    // `silent` is muted and doesn't take that place. `book.paused` is false only in the round that
    // played it.
    expect([...sounding(), book.paused]).toEqual([false, false, false, player !== book])
  }
})
