import { computed, ref, watch, type Ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { JobRecord } from '@/kernel_module/api/paths'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { $goto } from '@/kernel_module/tools/pages/page'
import { repeatable } from '@/kernel_module/tools/calls/arrival'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { signedIn } from '@/kernel_module/utils/signedIn'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** The way to being recommended for a job: by its test, where the learner has still to take one, else at once. */
export function useRecommendation(
  id: string,
  job: Readonly<Ref<JobRecord | null | undefined>>,
  onTest: () => void,
) {
  /** since the record was read */
  const hasApplied = ref(false)
  watch(job, () => (hasApplied.value = false))

  const isRecommended = computed(
    () => hasApplied.value || (isYes(job.value?.applyState) && !isYes(job.value?.existTest)),
  )
  const { isSending, run } = useSending(repeatable)

  async function ask() {
    const isWanted = whileAwaited()
    const hasTest = isYes(await getAction(withId(globel.isExistTest, id)))
    if (!hasTest) {
      hasApplied.value = true
      if (isWanted()) showToast({ title: '您的申请已提交', duration: 3000 })
    } else if (isWanted()) {
      onTest()
      $goto('GUIDANCE', { stationId: id })
    }
  }

  const recommend = signedIn(() => {
    if (!isRecommended.value) void run(ask)
  })

  return { isRecommended, isAsking: isSending, recommend }
}
