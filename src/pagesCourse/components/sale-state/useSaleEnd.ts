import { ref, watch } from 'vue'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'

type End = number | string | undefined

/** A sale without an end never ends. */
const isPast = (end: End) => Number(end) > 0 && Number(end) <= Date.now()

/** A sale is over when its record says so, or when its countdown ends; then the record reloads. */
export function useSaleEnd({ data, refresh }: PageContent<{ leftTime?: End } | null>) {
  const isOver = ref(false)
  watch(data, (sale) => (isOver.value = !!sale && isPast(sale.leftTime)))

  function finish() {
    isOver.value = true
    void refresh()
  }
  return { isOver, finish }
}
