/*
 * Keeps the heart's state for one live room. The loaded record sets it, and a tap then changes it
 * on the screen at once, whatever becomes of the request, and stores the new count under the
 * room's id.
 */
import { useTimeoutFn } from '@vueuse/core'
import { ref, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { LiveRoomRecord } from '@/kernel_module/api/paths'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'
import { flag, isYes } from '@/kernel_module/utils/util'
import { getStored, setStorage } from '@/phone/storage'

const BURST = 3000

const readLikes = () => getStored('isLikeLive', {})

/** Each tap on the heart adds a like. The list of live rooms reads the count from the storage. */
export function useRoomLikes(id: string, room: PageContent<LiveRoomRecord | null>) {
  const isLiked = ref(false)
  const likeNum = ref(0)
  watch(room.data, (record) => {
    isLiked.value = isYes(record?.isLike)
    likeNum.value = Number(record?.likeNum) || 0
  })

  const isAnimation = ref(false)
  const { start } = useTimeoutFn(() => (isAnimation.value = false), BURST, { immediate: false })

  function like() {
    getAction(withId(globel.liveLike, id), {}, { isSilent: true }).catch(() => {})
    isLiked.value = true
    likeNum.value += 1
    const liked = { isLike: flag(true), likeNum: likeNum.value }
    // Spreading the stored map first keeps the entries of the other rooms.
    setStorage('isLikeLive', { ...readLikes(), [id]: liked })
    isAnimation.value = true
    // Starting again resets the timer, so after taps at 0 and 2 seconds the animation ends at 5
    // seconds.
    start()
  }

  return { isLiked, likeNum, isAnimation, like }
}
