import { computed, ref, watch } from 'vue'
import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { JobRecord } from '@/kernel_module/api/paths'
import { withId } from '@/kernel_module/api/path'
import { $goto } from '@/kernel_module/common/router'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { lookUp } from '@/kernel_module/tools/pages/lookUp'
import { isYes } from '@/kernel_module/utils/util'
import { showToast } from '@/phone/screen'
import { isTaken } from '../../../components/question/handedIn'

/** A job, the learner's test for it, and the report once the test is finished. */
export function useGuidance(stationId: string) {
  const job = usePageContent(() => getAction(withId(globel.getJobDetail, stationId)))
  const test = usePageContent(() => getAction(withId(globel.getStudentTest, stationId)))
  const report = usePageContent(() => postAction(withId(globel.getStationMatchReport, stationId)))

  const isFinished = computed(() => isTaken(test.data.value))
  watch(isFinished, (finished) => finished && void report.refresh())

  /** Learners without basic information fill that in before the test. */
  async function begin({ jobName }: JobRecord) {
    if (isFinished.value) return showToast({ title: '您已完成测评' })
    const isKnown = await lookUp(getAction(globel.isBaseInfo))
    if (isKnown === undefined) return
    const { id: stuTestId, testId } = test.data.value ?? {}
    $goto(isYes(isKnown) ? 'QUESTION' : 'MYINFO', { stationId, testId, stuTestId, jobName })
  }

  /** The learner's messages show only on this page; they aren't sent. */
  const written = ref<string[]>([])

  return { job, test, report, isFinished, begin, written }
}
