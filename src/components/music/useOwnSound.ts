import { ref } from 'vue'
import { backgroundSound as sound, type Track } from '@/phone/sound'

interface Ends {
  ended: () => void
  /** the sound could not be loaded, or broke off */
  failed: () => void
}

/** The phone's one player, as one of its users knows it: another page may have given it something else since. */
export function useOwnSound({ ended, failed }: Ends) {
  const isPlaying = ref(false)
  const position = ref(0)
  const length = ref(0)
  /** Of its own, too: nobody wants a book as fast as the lesson before it. */
  const rate = ref(1)
  let track: Track | undefined

  const isOwn = () => !!track && sound.src === track.src

  function begin(next: Track): Promise<void> {
    track = next
    position.value = next.startTime ?? 0
    length.value = 0
    sound.rate = rate.value
    return sound.start(next)
  }

  function setRate(next: number) {
    rate.value = next
    if (isOwn()) sound.rate = next
  }

  /** A length that is not known yet is no end. */
  function seek(seconds: number) {
    position.value = Math.max(0, Math.min(seconds, length.value || seconds))
    if (isOwn()) sound.seek(position.value)
  }

  /** Plays or pauses. What the player no longer has begins `anew`, where it was. */
  function toggle(anew: () => Track | undefined) {
    if (isPlaying.value) return sound.pause()
    if (isOwn()) return sound.play()
    const next = anew()
    if (next) void begin({ ...next, startTime: position.value })
  }

  /** The next "play" begins it anew. */
  function letGo() {
    track = undefined
    isPlaying.value = false
  }

  sound.on('play', () => (isPlaying.value = isOwn()))
  sound.on('pause', () => (isPlaying.value = false))
  sound.on('ended', () => isOwn() && ended())
  sound.on('error', () => isOwn() && failed())
  sound.on('timeUpdate', () => {
    if (!isOwn()) return
    position.value = Math.floor(sound.currentTime)
    length.value = Math.floor(sound.duration)
  })

  return { isPlaying, position, length, rate, isOwn, begin, setRate, seek, toggle, letGo }
}
