import { getCurrentScope, onScopeDispose } from 'vue'
import { fileAddress } from './files'
import { hideMedia, type MediaRequest, showMedia } from './mediaControls'
import { shareSound } from './soundFocus'
import { standIns } from './standIns'

export interface Track {
  /** a URL or the path of one of the app's files */
  src: string
  /** shown on the lock screen, with the book or class as `artist` */
  title?: string
  artist?: string
  cover?: string
  /** the second to start at */
  startTime?: number
}

interface SoundEvents {
  play: []
  /** also fires when the sound stops or ends */
  pause: []
  /** the position or the duration has changed */
  timeUpdate: []
  ended: []
  /** the phone's media controls ask for these; they offer them only if there is a listener */
  previous: []
  next: []
  error: [error: { code: number; message: string }]
}

export interface Sound {
  readonly src: string
  /** in seconds; `duration` is 0 until it is known */
  readonly currentTime: number
  readonly duration: number
  readonly paused: boolean
  /** 1 is normal speed; also applies to the next tracks */
  rate: number
  /** Plays another track from its start. */
  start: (track: Track) => Promise<void>
  play: () => void
  pause: () => void
  /** Unloads the track and removes it from the phone's media controls. */
  stop: () => void
  seek: (seconds: number) => void
  /** Returns the function that removes the listener. In a component, it is removed with the component. */
  on: <N extends keyof SoundEvents>(event: N, listener: (...args: SoundEvents[N]) => void) => () => void
}

const heardAs: Record<keyof SoundEvents, string[]> = {
  play: ['play'],
  pause: ['pause'],
  timeUpdate: ['timeupdate', 'durationchange'],
  ended: ['ended'],
  previous: ['previous'],
  next: ['next'],
  error: ['error'],
}

function endWithScope(end: () => void): void {
  if (getCurrentScope()) onScopeDispose(end)
}

/**
 * Creates a separate player. It pauses when its page goes out of sight, unless it is independent, and stops when the
 * component that created it unmounts.
 */
export function createSound({ isIndependent = false } = {}): Sound {
  const audio = new Audio()
  audio.preload = 'metadata'
  shareSound(audio, { isIndependent })
  // The browser still reports a sound as playing after it failed to load.
  audio.addEventListener('error', () => audio.pause())
  let track: Track = { src: '' }
  /** How many listeners the events have that only media controls send. */
  const listening: Partial<Record<keyof SoundEvents, number>> = { previous: 0, next: 0 }

  function answer({ action, seconds = 0 }: MediaRequest) {
    if (action === 'seek') sound.seek(seconds)
    else if (action === 'play' || action === 'pause') sound[action]()
    else audio.dispatchEvent(new Event(action))
  }

  function tellPhone() {
    const { title, artist, cover } = track
    if (!title) return
    const { paused, currentTime: position, duration, rate } = sound
    const [hasPrevious, hasNext] = [!!listening.previous, !!listening.next]
    showMedia(
      { title, artist, cover, isPlaying: !paused, position, duration, rate, hasPrevious, hasNext },
      answer,
    )
  }
  for (const change of ['play', 'pause', 'durationchange', 'seeked', 'ratechange'])
    audio.addEventListener(change, tellPhone)

  function count(event: keyof SoundEvents, by: 1 | -1) {
    if (!(event in listening)) return
    listening[event]! += by
    tellPhone()
  }

  const sound: Sound = {
    get src() {
      return track.src
    },
    get currentTime() {
      return audio.currentTime
    },
    get duration() {
      return Number.isFinite(audio.duration) ? audio.duration : 0
    },
    get paused() {
      return audio.paused
    },
    get rate() {
      return audio.playbackRate
    },
    set rate(rate) {
      audio.defaultPlaybackRate = rate
      audio.playbackRate = rate
    },
    async start(next) {
      track = next
      audio.pause()
      const address = await fileAddress(next.src)
      if (track !== next) return
      audio.src = address
      if (next.startTime) audio.currentTime = next.startTime
      sound.play()
    },
    play() {
      // Fails if the browser wants a tap first, or if the next track interrupts. The sound then stays paused.
      audio.play().catch((error: unknown) => console.info('sound does not play', error))
    },
    pause: () => audio.pause(),
    stop() {
      if (track.title) hideMedia()
      track = { src: '' }
      // Pausing isn't enough: a headset's "play" would continue the sound.
      audio.removeAttribute('src')
      audio.load()
      // Loading cancels the browser's own event.
      audio.dispatchEvent(new Event('pause'))
    },
    seek(seconds) {
      audio.currentTime = Math.max(0, Math.min(seconds, sound.duration || seconds))
    },
    on(event, listener) {
      const tell = listener as (error?: { code: number; message: string }) => void
      const hear = () =>
        tell(audio.error ? { code: audio.error.code, message: audio.error.message } : undefined)
      for (const name of heardAs[event]) audio.addEventListener(name, hear)
      count(event, 1)
      const end = () => {
        for (const name of heardAs[event]) audio.removeEventListener(name, hear)
        count(event, -1)
      }
      endWithScope(end)
      return end
    },
  }
  endWithScope(sound.stop)
  return sound
}

/** The only player that continues when pages change and while the app is in the background. */
export const backgroundSound = createSound({ isIndependent: true })

export interface Recording {
  tempFilePath: string
  /** in milliseconds */
  duration: number
}

type Finish = () => Promise<Recording>

async function openMicrophone(): Promise<Finish> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const type = ['audio/mp4', 'audio/webm'].find((known) => MediaRecorder.isTypeSupported(known))
  const recorder = new MediaRecorder(stream, { mimeType: type })
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  // A recording may end by itself, for example when its headset is switched off.
  const ended = new Promise<number>((resolve) => (recorder.onstop = () => resolve(Date.now())))
  recorder.start()
  const startedAt = Date.now()
  return async () => {
    if (recorder.state === 'recording') recorder.stop()
    const duration = (await ended) - startedAt
    for (const track of stream.getTracks()) track.stop()
    return { tempFilePath: URL.createObjectURL(new Blob(parts, { type })), duration }
  }
}

/**
 * Some computers have no microphone, and pages served over plain http can't use one. The demonstration then generates a
 * sound as long as the recording. A refusal by the user is always respected.
 */
async function openRecorder(): Promise<Finish> {
  try {
    return await openMicrophone()
  } catch (error) {
    const isMissing = !navigator.mediaDevices || (error as Error).name === 'NotFoundError'
    const others = isMissing && standIns()
    if (!others) throw error
    const { madeSound } = await others.madeSound()
    const startedAt = Date.now()
    return async () => {
      const duration = Date.now() - startedAt
      return { tempFilePath: URL.createObjectURL(madeSound(duration)), duration }
    }
  }
}

/** Records the user's voice. A recording that still runs when the component unmounts is discarded. */
export function useRecorder() {
  let running: Promise<Finish> | undefined

  /** Resolves once it is recording. Rejects if the user or the phone refuses the microphone. */
  async function start(): Promise<void> {
    cancel()
    running = openRecorder()
    await running
  }

  /** Resolves to undefined if nothing was being recorded. */
  async function stop(): Promise<Recording | undefined> {
    const last = running
    running = undefined
    const finish = await last
    return finish?.()
  }

  function cancel(): void {
    stop().then(
      (recording) => recording && URL.revokeObjectURL(recording.tempFilePath),
      () => {},
    )
  }

  onScopeDispose(cancel)
  return { start, stop, cancel }
}
