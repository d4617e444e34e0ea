import { ref, watch, type Ref } from 'vue'
import { backgroundSound as sound, type Track } from '@/phone/sound'

interface Uses {
  /** While this is false, the sound pauses. Afterwards it continues. */
  isInSight: Readonly<Ref<boolean>>
  /** what "play" starts if another page has used the player since */
  ownTrack: () => Track | undefined
  ended: () => void
  /** the sound failed to load, or broke off */
  failed: () => void
}

/** The phone's single player, as one page sees it: another page may have started a different sound since. */
export function useOwnSound({ isInSight, ownTrack, ended, failed }: Uses) {
  const isPlaying = ref(false)
  const position = ref(0)
  const length = ref(0)
  /** Each page has its own speed: a book shouldn't play as fast as the lesson before it. */
  const rate = ref(1)
  let track: Track | undefined
  let playsWhenBack = false

  const isOwn = () => !!track && sound.src === track.src

  function take(next: Track) {
    track = next
    position.value = next.startTime ?? 0
    length.value = 0
  }

  function begin(next: Track): Promise<void> {
    take(next)
    sound.rate = rate.value
    return sound.start(next)
  }

  /** For sounds that start without a tap: while another page is open, they wait. */
  function beginInSight(next: Track) {
    if (isInSight.value) return void begin(next)
    take(next)
    playsWhenBack = true
  }

  function setRate(next: number) {
    rate.value = next
    if (isOwn()) sound.rate = next
  }

  /** The length may not be known yet. */
  function seek(seconds: number) {
    position.value = Math.max(0, Math.min(seconds, length.value || seconds))
    if (isOwn()) sound.seek(position.value)
  }

  function toggle() {
    if (isPlaying.value) return sound.pause()
    if (isOwn()) return sound.play()
    const next = ownTrack()
    if (next) void begin({ ...next, startTime: position.value })
  }

  /** The next "play" loads the sound again. */
  function letGo() {
    track = undefined
    isPlaying.value = false
    playsWhenBack = false
  }

  watch(
    isInSight,
    (isBack) => {
      if (isBack && playsWhenBack && !isPlaying.value) toggle()
      playsWhenBack = !isBack && isOwn() && !sound.paused
      if (playsWhenBack) sound.pause()
    },
    { flush: 'sync' },
  )

  sound.on('play', () => (isPlaying.value = isOwn()))
  sound.on('pause', () => (isPlaying.value = false))
  sound.on('ended', () => isOwn() && ended())
  sound.on('error', () => isOwn() && failed())
  sound.on('timeUpdate', () => {
    if (!isOwn()) return
    position.value = Math.floor(sound.currentTime)
    length.value = Math.floor(sound.duration)
  })

  return { isPlaying, position, length, rate, isOwn, begin, beginInSight, setRate, seek, toggle, letGo }
}
