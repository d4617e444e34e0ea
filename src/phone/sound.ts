import { getCurrentScope, onScopeDispose } from 'vue'
import { fileAddress } from './files'
import { type MediaRequest, showMedia } from './mediaControls'
import { shareSound } from './soundFocus'
import { standIns } from './standIns'

export interface Track {
  /** a web address or the path of a file of the app */
  src: string
  /** shown on the lock screen, with what it is a part of */
  title?: string
  artist?: string
  cover?: string
  /** seconds to skip at the beginning */
  startTime?: number
}

interface SoundEvents {
  play: []
  /** also when it is stopped or ends */
  pause: []
  /** the position or the length has changed */
  timeUpdate: []
  ended: []
  /** asked for by the phone's media controls, which offer them only while somebody listens */
  previous: []
  next: []
  error: [error: { code: number; message: string }]
}

export interface Sound {
  readonly src: string
  /** in seconds; the length is 0 until it is known */
  readonly currentTime: number
  readonly duration: number
  readonly paused: boolean
  /** 1: as it was recorded; holds for the next tracks, too */
  rate: number
  /** Plays another track from its beginning. */
  start: (track: Track) => Promise<void>
  play: () => void
  pause: () => void
  /** Pauses and goes back to the beginning. */
  stop: () => void
  seek: (seconds: number) => void
  /** Called in a component's setup, the listening ends with the component. */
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
 * A player of its own. It pauses when its page is out of sight, unless it is independent. Created in a component's setup,
 * it falls silent with the component.
 */
export function createSound({ isIndependent = false } = {}): Sound {
  const audio = new Audio()
  audio.preload = 'metadata'
  shareSound(audio, { isIndependent })
  // To the browser, what could not be loaded or broke off is still playing.
  audio.addEventListener('error', () => audio.pause())
  let track: Track = { src: '' }
  /** How many listen to what only the media controls ask for. */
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
      // Refused before the first tap on a page, or cut off by the next track: the sound stays paused.
      audio.play().catch((error: unknown) => console.info('sound does not play', error))
    },
    pause: () => audio.pause(),
    stop() {
      audio.pause()
      audio.currentTime = 0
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
  endWithScope(() => audio.pause())
  return sound
}

/** The one player that plays on while pages change and the app is in the background. */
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
  // A recording may end by itself: a headset that is switched off takes the microphone along.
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
 * A computer may have no microphone, and a page that comes over plain http gets none: there the demonstration has a made
 * sound, as long as the recording would have been. Nobody's refusal is passed over.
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

/** Records the user's voice. Whatever still records when the component goes is thrown away. */
export function useRecorder() {
  let running: Promise<Finish> | undefined

  /** Resolves when it records; rejects when the user or the phone refuses the microphone. */
  async function start(): Promise<void> {
    cancel()
    running = openRecorder()
    await running
  }

  /** Nothing when nothing was being recorded. */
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
