import { computed, ref, shallowRef, watch } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { LiveRoomEntry } from '@/kernel_module/api/paths'
import { getStored, setStorage } from '@/phone/storage'

/** Written by the careers tab. */
const readList = () => getStored('liveListSwiper', {})

/** The live rooms to swipe through: those of the list. If this room isn't among them, it comes first. */
export function useRooms(opened: string) {
  const listed = readList().records ?? []
  const place = listed.findIndex(({ id }) => id === opened)
  const swiperList = shallowRef<Pick<LiveRoomEntry, 'id'>[]>(place < 0 ? [{ id: opened }, ...listed] : listed)
  const swiperIndex = ref(Math.max(0, place))
  const isLast = computed(() => swiperIndex.value === swiperList.value.length - 1)
  let isAsking = false

  async function loadNextPage({ current = 0, size = 10 } = readList()): Promise<void> {
    if (isAsking) return
    isAsking = true
    const at = { current: Number(current) + 1, size }
    const page = await getAction(globel.getDirectBroadcastingList, at, { isSilent: true }).catch(() => null)
    isAsking = false
    if (!page) return
    const known = new Set(swiperList.value.map(({ id }) => id))
    swiperList.value = [...swiperList.value, ...(page.records ?? []).filter(({ id }) => !known.has(id))]
    setStorage('liveListSwiper', { ...at, ...page, records: swiperList.value })
    // The school leaves out rooms, so a page before the last one may have no new ones.
    if (isLast.value && at.current * size < Number(page.total)) await loadNextPage(at)
  }

  /** Loads the next page whenever the last room shows, also after an empty page. */
  watch(isLast, (isAtEnd) => isAtEnd && loadNextPage(), { immediate: true })

  return { swiperList, swiperIndex }
}
