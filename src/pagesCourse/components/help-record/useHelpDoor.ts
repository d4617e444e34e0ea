import { ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { RouteKey } from '@/kernel_module/common/routes'
import { whileAwaited } from '@/kernel_module/tools/latest'
import { $goto } from '@/kernel_module/tools/page'

/** Opens the record on which friends help with a product. The first time, the learner asks them by it. */
export function useHelpDoor(page: RouteKey) {
  const isOpening = ref(false)

  async function begin(productId: string): Promise<string | undefined> {
    isOpening.value = true
    try {
      return (await getAction(globel.startHelp, { productId }))?.id
    } finally {
      isOpening.value = false
    }
  }

  async function openHelp({ id, helperRecordId }: { id: string; helperRecordId?: string }) {
    if (isOpening.value) return
    const isAwaited = whileAwaited()
    const activityId = helperRecordId || (await begin(id))
    if (activityId && isAwaited()) $goto(page, { activityId })
  }

  return { openHelp, isOpening }
}
