// @vitest-environment happy-dom
import { MediaSession } from '@capgo/capacitor-media-session'
import { expect, test, vi } from 'vitest'
import { showMedia } from './mediaControls'

vi.mock('@capgo/capacitor-media-session', () => ({
  // The cover is still loading.
  MediaSession: { setMetadata: () => new Promise(() => {}), setPlaybackState: vi.fn() },
}))

test('the sound can continue behind the lock screen before its cover has loaded', async () => {
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  const track = { title: '第一章', cover: '/cover.jpg', hasPrevious: false, hasNext: true }
  showMedia({ ...track, isPlaying: true, position: 0, duration: 0, rate: 1 }, () => {})
  await vi.waitFor(() =>
    expect(MediaSession.setPlaybackState).toHaveBeenCalledWith({ playbackState: 'playing' }),
  )
})
