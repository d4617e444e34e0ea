/*
 * Follows a chain of loads: the room's record gives the video id, that id gives the address, and
 * the address opens the player. While the recording plays, its place goes to the storage under the
 * room's id, where the next visit finds its start.
 */
import { computed, watch } from 'vue'
import { getVideo } from '@/kernel_module/api/getVideo'
import type { LiveRoomRecord } from '@/kernel_module/api/paths'
import { usePageContent, type PageContent } from '@/kernel_module/tools/pages/pageContent'
import { onHide, onShow } from '@/phone/pages'
import { showToast } from '@/phone/screen'
import { getStored, setStorage } from '@/phone/storage'
import { useVideoElement } from '@/phone/videoElement'

const readTimes = () => getStored('liveWatchTime', {})

/** The recording, from where this phone last stopped it. It pauses while another page is open. */
export function useRoomVideo(id: string, room: PageContent<LiveRoomRecord | null>) {
  const video = useVideoElement()
  const startAt = readTimes()[id] ?? 0
  const source = usePageContent(async () => {
    const vid = room.data.value?.videoId
    return vid ? getVideo({ vid }) : { src: [] }
  })
  const address = computed(() => source.data.value?.src[0])
  let isShown = true

  watch(room.data, (record) => record && source.refresh())
  watch(source.data, () => {
    if (!address.value) return showToast({ title: '未获取视频源', icon: 'none' })
    video.open({ address: address.value, startAt })
    // The address can arrive after the page was hidden, when `onHide` has already run and can't
    // pause the video opened here.
    if (!isShown) video.pause()
  })
  // Whole seconds limit the writes: moving from 12.2 to 12.9 stores nothing, and reaching 13
  // stores 13.
  watch(
    () => Math.floor(video.state.place),
    (seconds) => setStorage('liveWatchTime', { ...readTimes(), [id]: seconds }),
  )
  onHide(() => {
    isShown = false
    video.pause()
  })
  onShow(() => {
    isShown = true
    if (address.value) video.play()
  })

  return { video, source, address, startAt }
}
