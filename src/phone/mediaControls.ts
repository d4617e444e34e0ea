import { isNative } from './device'
import { type MediaRequest, type MediaState, shell } from './native'

type Ask = (request: MediaRequest) => void

function showInBrowser(state: MediaState, ask: Ask): void {
  const { title, artist, cover, isPlaying, position, duration, rate } = state
  const session = navigator.mediaSession
  const artwork = cover ? [{ src: new URL(cover, location.href).href }] : []
  session.metadata = new MediaMetadata({ title, artist, artwork })
  session.playbackState = isPlaying ? 'playing' : 'paused'
  // Without a length, that of the track before must go.
  session.setPositionState(
    duration ? { duration, position: Math.min(position, duration), playbackRate: rate } : undefined,
  )
  session.setActionHandler('play', () => ask({ action: 'play' }))
  session.setActionHandler('pause', () => ask({ action: 'pause' }))
  session.setActionHandler('seekto', ({ seekTime }) => ask({ action: 'seek', seconds: seekTime }))
  session.setActionHandler('previoustrack', state.hasPrevious ? () => ask({ action: 'previous' }) : null)
  session.setActionHandler('nexttrack', state.hasNext ? () => ask({ action: 'next' }) : null)
}

let shellAsks: Ask | undefined

/** Android's web view knows nothing of media controls. */
function showInShell(state: MediaState, ask: Ask): void {
  if (!shellAsks) void shell.addListener('mediaRequest', (request) => shellAsks?.(request))
  shellAsks = ask
  shell.showMedia(state).catch((error: unknown) => console.info('media controls', error))
}

export function showMedia(state: MediaState, ask: Ask): void {
  if ('mediaSession' in navigator) showInBrowser(state, ask)
  else if (isNative()) showInShell(state, ask)
}
