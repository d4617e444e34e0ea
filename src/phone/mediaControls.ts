import { isNative } from './device'

/** What the phone's media controls show, on the lock screen or in a car. */
export interface MediaState {
  title: string
  /** the book or class, if `title` is a part of it */
  artist?: string
  cover?: string
  isPlaying: boolean
  /** in seconds; `duration` is 0 until it is known */
  position: number
  duration: number
  rate: number
  hasPrevious: boolean
  hasNext: boolean
}

/** What the media controls or a headset's buttons ask for. */
export interface MediaRequest {
  action: 'play' | 'pause' | 'previous' | 'next' | 'seek'
  /** for "seek" */
  seconds?: number
}

type Ask = (request: MediaRequest) => void
const ACTIONS = ['play', 'pause', 'seekto', 'previoustrack', 'nexttrack'] as const
type Action = (typeof ACTIONS)[number]
type Answer = ((details: { seekTime?: number | null }) => void) | null

const describe = ({ title, artist, cover }: MediaState) => ({
  title,
  artist,
  artwork: cover ? [{ src: new URL(cover, location.href).href }] : [],
})

const placeOf = ({ duration, position, rate }: MediaState) => ({
  duration,
  position: Math.min(position, duration),
  playbackRate: rate,
})

const answersTo = ({ hasPrevious, hasNext }: MediaState, ask: Ask) => {
  const answers: Record<Action, Answer> = {
    play: () => ask({ action: 'play' }),
    pause: () => ask({ action: 'pause' }),
    seekto: ({ seekTime }) => ask({ action: 'seek', seconds: seekTime ?? 0 }),
    previoustrack: hasPrevious ? () => ask({ action: 'previous' }) : null,
    nexttrack: hasNext ? () => ask({ action: 'next' }) : null,
  }
  return Object.entries(answers) as [Action, Answer][]
}

function showInBrowser(state: MediaState, ask: Ask): void {
  const session = navigator.mediaSession
  session.metadata = new MediaMetadata(describe(state))
  session.playbackState = state.isPlaying ? 'playing' : 'paused'
  // Without a duration, clear that of the previous track.
  session.setPositionState(state.duration ? placeOf(state) : undefined)
  for (const [action, answer] of answersTo(state, ask)) session.setActionHandler(action, answer)
}

/** Afterwards, a headset's buttons control the next sound or video that plays. */
function hideInBrowser(): void {
  const session = navigator.mediaSession
  session.metadata = null
  session.playbackState = 'none'
  session.setPositionState()
  for (const action of ACTIONS) session.setActionHandler(action, null)
}

let lastTrack = ''
/** Updates run one after the other: a cover takes time to load, and must not overwrite a newer one. */
let shown = Promise.resolve()

/** Android's web view has no media controls. The plugin also keeps the sound playing while the screen is off. */
async function showOnPhone(state: MediaState, ask: Ask): Promise<void> {
  const { MediaSession } = await import('@capgo/capacitor-media-session')
  // Call this first: it starts the service that keeps the sound playing, and Android crashes an app that does so behind
  // the lock screen. The cover may take longer to load than the user takes to lock the phone.
  await MediaSession.setPlaybackState({ playbackState: state.isPlaying ? 'playing' : 'paused' })
  const track = describe(state)
  // The plugin reloads the cover with every call.
  if (JSON.stringify(track) !== lastTrack) await MediaSession.setMetadata(track)
  lastTrack = JSON.stringify(track)
  for (const [action, answer] of answersTo(state, ask)) void MediaSession.setActionHandler({ action }, answer)
  await MediaSession.setPositionState(placeOf(state))
}

async function hideOnPhone(): Promise<void> {
  const { MediaSession } = await import('@capgo/capacitor-media-session')
  await MediaSession.setPlaybackState({ playbackState: 'none' })
  // This ends the plugin's service, but Android may still pass on a headset's buttons.
  for (const action of ACTIONS) void MediaSession.setActionHandler({ action }, null)
}

function update(inBrowser: () => void, onPhone: () => Promise<void>): void {
  if ('mediaSession' in navigator) inBrowser()
  else if (isNative())
    shown = shown.then(onPhone).catch((error: unknown) => console.info('media controls', error))
}

export const showMedia = (state: MediaState, ask: Ask): void =>
  update(
    () => showInBrowser(state, ask),
    () => showOnPhone(state, ask),
  )

export const hideMedia = (): void => update(hideInBrowser, hideOnPhone)
