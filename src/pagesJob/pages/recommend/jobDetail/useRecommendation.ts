import { computed, ref, watch, type Ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { JobRecord } from '@/kernel_module/api/paths'
import { $goto } from '@/kernel_module/common/router'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { signedIn } from '@/kernel_module/utils/signedIn'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'

/** An application is complete only after the job's test, if there is one. */
const isPassedOn = (job?: JobRecord | null) => isYes(job?.applyState) && !isYes(job?.existTest)

/** Applies for a job. If it has a test that the learner hasn't taken, this opens the test first. */
export function useRecommendation(
  id: string,
  job: Readonly<Ref<JobRecord | null | undefined>>,
  onTest: () => void,
) {
  /** since the record last loaded */
  const hasApplied = ref(false)
  watch(job, () => (hasApplied.value = false))

  const isRecommended = computed(() => hasApplied.value || isPassedOn(job.value))
  const { isSending, run } = useSending({
    isProcessed: async () => isPassedOn(await getAction(withId(globel.getJobDetail, id))),
  })

  const recommend = signedIn(() => {
    if (isRecommended.value) return
    const isWanted = whileAwaited()
    return run(
      () => getAction(withId(globel.isExistTest, id)),
      (hasTest) => {
        hasApplied.value = !isYes(hasTest)
        if (!isWanted()) return
        if (hasApplied.value) return showToast({ title: '您的申请已提交', duration: 3000 })
        onTest()
        $goto('GUIDANCE', { stationId: id })
      },
    )
  })

  return { isRecommended, isAsking: isSending, recommend }
}
