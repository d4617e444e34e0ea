import { computed } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { useSubscribeSubjectStore } from '@/kernel_module/store/modules/subscribeSubject'
import { dedupe } from '@/kernel_module/tools/dedupe'

const askForPosters = dedupe(async () => (await getAction(globel.getDailyPosters, { type: 'day' })) ?? [])

/**
 * The posters of the day, for inviting friends to practise. The practice pages load them, and the report reuses them.
 */
export function useDailyPosters() {
  const store = useSubscribeSubjectStore()
  const posterList = computed(() => store.posterList)

  async function loadPosters() {
    const posters = await askForPosters()
    store.updatePosterList(posters)
    return posters
  }

  return { posterList, loadPosters }
}
