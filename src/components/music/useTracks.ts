/*
 * Turns a lesson's list into a playlist on the shared player, which it reaches through
 * useOwnSound. The index selects the current item, and the tracks are built from that item, either
 * online or from its download. A finished track leads to go(1), a failed one to goOnElsewhere.
 * Choosing an item prefers the download, while go and the first start use the online address.
 */
import { computed, ref } from 'vue'
import type { AudioItem, AudioLesson } from '@/kernel_module/api/paths'
import { topPage, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { backgroundSound as sound, type Track } from '@/phone/sound'
import { downloadOf, forgetDownload } from './downloads'
import { useOwnSound } from './useOwnSound'

const RATES = [1, 1.5, 2]

/** Plays the items in order on the phone's single player. */
export function useTracks({ className, cover, trialSeconds, list = [] }: AudioLesson) {
  const index = ref(0)
  const current = computed((): AudioItem | undefined => list[index.value])
  const page = usePageRecord()
  const own = useOwnSound({
    // Depends on the open page only: the sound continues when the screen is off.
    isInSight: computed(() => topPage.value === page),
    // Reads online, which is declared further down, so useOwnSound must not call this while it is
    // being set up.
    ownTrack: () => current.value && online(current.value),
    ended: () => go(1),
    failed: () => void goOnElsewhere(),
  })
  const { isPlaying, position, length, rate, seek, toggle: play } = own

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
    return own.begin(track)
  }

  function changeMusic(item: AudioItem, at: number) {
    const kept = onPhone(item)
    if (!kept) return begin(at, online(item))
    return begin(at, kept).catch(() => {
      forgetDownload(item)
      return begin(at, online(item))
    })
  }

  function giveUp() {
    own.letGo()
    showToast({ title: '音频加载失败' })
  }

  /** Continues offline with the downloaded file, or online if that file doesn't play. */
  async function goOnElsewhere() {
    const item = current.value
    const kept = item && onPhone(item)
    if (!kept) return giveUp()
    // If the saved file is what just failed, it is dropped and the online address is next.
    // Otherwise the online address failed and the saved file takes over.
    const isBroken = kept.src === sound.src
    if (isBroken) forgetDownload(item)
    const next = isBroken ? online(item) : kept
    // Starts from the position reached so far, so the listener doesn't hear the beginning again.
    await begin(index.value, { ...next, startTime: position.value }).catch(giveUp)
  }

  function go(step: 1 | -1) {
    const at = index.value + step
    const item = list[at]
    if (!item) return showToast({ title: step > 0 ? '已经是最后一节了' : '已经是第一节了' })
    // Set only after the item was found, so the index never leaves the list.
    index.value = at
    own.beginInSight(online(item))
  }

  // Goes round: 1, 1.5, 2 and back to 1. A rate that isn't in RATES gives index -1 and so
  // continues with 1.
  const changeRate = () => own.setRate(RATES[(RATES.indexOf(rate.value) + 1) % RATES.length])

  const [first] = list
  if (first) own.beginInSight({ ...online(first), title: className, startTime: trialSeconds })

  return { index, isPlaying, position, length, rate, current, changeMusic, play, go, seek, changeRate }
}
