import type { AudioItem, AudioLesson } from '@/kernel_module/api/paths'
import { computed, ref } from 'vue'
import { showToast } from '@/phone/screen'
import { backgroundSound as sound, type Track } from '@/phone/sound'
import { downloadOf } from './downloads'

const RATES = [1, 1.5, 2]

/** Plays the items one after another on the phone's one player, from the first on. */
export function useTracks({ className, cover, trialSeconds, list = [] }: AudioLesson) {
  const index = ref(0)
  const isPlaying = ref(false)
  const position = ref(0)
  const length = ref(0)
  const rate = ref(1)
  const current = computed((): AudioItem | undefined => list[index.value])

  const online = ({ audio, name, knowName = name }: AudioItem): Track => ({
    src: audio,
    title: knowName,
    cover,
  })

  function begin(at: number, track: Track): Promise<void> {
    index.value = at
    position.value = 0
    length.value = 0
    return sound.start(track)
  }

  function changeMusic(item: AudioItem, at: number) {
    const kept = downloadOf(item)
    if (!kept) return begin(at, online(item))
    // The phone's owner may have thrown the file away.
    return begin(at, { src: kept.url, title: kept.title, cover }).catch(() => begin(at, online(item)))
  }

  function go(step: 1 | -1) {
    const at = index.value + step
    const item = list[at]
    if (item) void begin(at, online(item))
    else showToast({ title: step > 0 ? '已经是最后一节了' : '已经是第一节了' })
  }

  function seek(seconds: number) {
    position.value = seconds
    sound.seek(seconds)
  }

  function changeRate() {
    rate.value = RATES[(RATES.indexOf(rate.value) + 1) % RATES.length]
    sound.rate = rate.value
  }

  sound.on('play', () => (isPlaying.value = true))
  sound.on('pause', () => (isPlaying.value = false))
  sound.on('ended', () => go(1))
  sound.on('error', () => showToast({ title: '音频加载失败' }))
  sound.on('timeUpdate', () => {
    position.value = Math.floor(sound.currentTime)
    length.value = Math.floor(sound.duration)
  })

  sound.rate = rate.value
  const [first] = list
  if (first) void begin(0, { ...online(first), title: className, startTime: trialSeconds })

  return { index, isPlaying, position, length, rate, current, changeMusic, go, seek, changeRate }
}
