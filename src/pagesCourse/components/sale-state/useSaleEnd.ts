import { ref, watch } from 'vue'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'

/** A sale is over when its record says so, or when its countdown has run down: then the record is asked for again. */
export function useSaleEnd({ data, refresh }: PageContent<{ leftTime?: number | string } | null>) {
  const isOver = ref(false)
  watch(data, (sale) => (isOver.value = !!sale && !(Number(sale.leftTime) > Date.now())))

  function finish() {
    isOver.value = true
    void refresh()
  }
  return { isOver, finish }
}
