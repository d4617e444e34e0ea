import { computed, ref } from 'vue'
import type { AudioItem, AudioLesson } from '@/kernel_module/api/paths'
import { showToast } from '@/phone/screen'
import { backgroundSound as sound, type Track } from '@/phone/sound'
import { downloadOf, forgetDownload } from './downloads'

const RATES = [1, 1.5, 2]

/** Plays the items one after another on the phone's one player, from the first on. */
export function useTracks({ className, cover, trialSeconds, list = [] }: AudioLesson) {
  const index = ref(0)
  const isPlaying = ref(false)
  const position = ref(0)
  const length = ref(0)
  const rate = ref(1)
  const current = computed((): AudioItem | undefined => list[index.value])

  /** What this lesson has given the player. Another page may have given it something else since. */
  let started = ''
  const isOwn = () => !!started && sound.src === started

  const online = ({ audio, name, knowName = name }: AudioItem): Track => ({
    src: audio,
    title: knowName,
    cover,
  })

  function onPhone(item: AudioItem): Track | undefined {
    const kept = downloadOf(item)
    return kept && { src: kept.url, title: kept.title, cover }
  }

  function begin(at: number, track: Track): Promise<void> {
    index.value = at
    position.value = track.startTime ?? 0
    length.value = 0
    started = track.src
    sound.rate = rate.value
    return sound.start(track)
  }

  function changeMusic(item: AudioItem, at: number) {
    const kept = onPhone(item)
    if (!kept) return begin(at, online(item))
    return begin(at, kept).catch(() => {
      forgetDownload(item)
      return begin(at, online(item))
    })
  }

  /** The play button then tries it anew. */
  function giveUp() {
    started = ''
    isPlaying.value = false
    showToast({ title: '音频加载失败' })
  }

  /** Without a network, what was downloaded goes on from where it is. */
  async function goOnFromPhone() {
    const kept = current.value && onPhone(current.value)
    if (!kept || kept.src === started) return giveUp()
    await begin(index.value, { ...kept, startTime: position.value }).catch(giveUp)
  }

  function go(step: 1 | -1) {
    const at = index.value + step
    const item = list[at]
    if (item) void begin(at, online(item))
    else showToast({ title: step > 0 ? '已经是最后一节了' : '已经是第一节了' })
  }

  function seek(seconds: number) {
    position.value = seconds
    if (isOwn()) sound.seek(seconds)
  }

  function play() {
    if (isPlaying.value) return sound.pause()
    if (isOwn()) return sound.play()
    if (current.value) void begin(index.value, { ...online(current.value), startTime: position.value })
  }

  function changeRate() {
    rate.value = RATES[(RATES.indexOf(rate.value) + 1) % RATES.length]
    sound.rate = rate.value
  }

  sound.on('play', () => (isPlaying.value = isOwn()))
  sound.on('pause', () => (isPlaying.value = false))
  sound.on('ended', () => isOwn() && go(1))
  sound.on('error', () => isOwn() && goOnFromPhone())
  sound.on('timeUpdate', () => {
    if (!isOwn()) return
    position.value = Math.floor(sound.currentTime)
    length.value = Math.floor(sound.duration)
  })

  const [first] = list
  if (first) void begin(0, { ...online(first), title: className, startTime: trialSeconds })

  return { index, isPlaying, position, length, rate, current, changeMusic, play, go, seek, changeRate }
}
