// @vitest-environment happy-dom
import { MediaSession } from '@capgo/capacitor-media-session'
import { beforeEach, expect, test, vi } from 'vitest'
import { hideMedia, showMedia } from './mediaControls'

// Checks the calls that reach the mocked plugin when a sound is shown or hidden on a phone. They
// run in a queue of promises, so the tests wait for them.
vi.mock('@capgo/capacitor-media-session', () => ({
  MediaSession: { setMetadata: vi.fn(), setPlaybackState: vi.fn(), setActionHandler: vi.fn() },
}))

beforeEach(() => vi.stubGlobal('Capacitor', { isNativePlatform: () => true }))

test("a headset can't start a sound that is closed", async () => {
  hideMedia()
  await vi.waitFor(() => expect(MediaSession.setActionHandler).toHaveBeenCalledWith({ action: 'play' }, null))
  expect(MediaSession.setPlaybackState).toHaveBeenLastCalledWith({ playbackState: 'none' })
})

test('the sound can continue behind the lock screen before its cover has loaded', async () => {
  // This never resolves, so `showOnPhone` stops at the cover, and the playback state must have
  // been set before. The queue stays blocked afterwards: a later test in this file would wait in
  // vain.
  const coverLoads = new Promise<void>(() => {})
  vi.mocked(MediaSession.setMetadata).mockReturnValue(coverLoads)
  const track = { title: '第一章', cover: '/cover.jpg', hasPrevious: false, hasNext: true }
  showMedia({ ...track, isPlaying: true, position: 0, duration: 0, rate: 1 }, () => {})
  await vi.waitFor(() =>
    expect(MediaSession.setPlaybackState).toHaveBeenCalledWith({ playbackState: 'playing' }),
  )
})
