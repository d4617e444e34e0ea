import { computed, ref } from 'vue'
import { usePoster } from '@/components/book-poster/usePoster'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { Poster } from '@/kernel_module/store/types'

/** The reading library's quotes of the day, each drawn with a code that leads to its page. */
export function useDailyPoster() {
  const posters = ref<Poster[]>([])
  const isMore = computed(() => posters.value.length > 1)
  const { posterData, show, close } = usePoster(
    ({ relationUrl = '', relationId = '' }) => ({
      route: relationUrl,
      query: JSON.parse(relationId) as Record<string, unknown>,
    }),
    { caption: '墨岚 · 每 / 日 / 一 / 签' },
  )

  async function loadPosters() {
    if (posters.value.length) return
    posters.value = (await getAction(globel.getDailyPosters).catch(() => null)) ?? []
  }

  const showFirst = () => show(posters.value[0])
  const showAnother = () => show(posters.value[Math.floor(Math.random() * posters.value.length)])

  return { posters, posterData, isMore, loadPosters, showFirst, showAnother, close }
}
