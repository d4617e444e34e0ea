import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { usePageOptions } from '@/phone/pages'

/** The exam that the page was opened with. */
export function useCampaign() {
  const { estimateId = '' } = usePageOptions('ANSWERINDEX', 'ANSWERTIME', 'ANSWERESTIMATE', 'ESTIMATEDETAIL')
  return { estimateId, campaign: usePageContent(() => getAction(globel.getEstimate, { estimateId })) }
}

/** Where the phone keeps the learner's marks. */
export const marksPlace = (estimateId: string) => `estimation ${estimateId}`

/** Whether the estimation is open, and how many learners have used it. */
export const loadState = (estimateId: string) => getAction(globel.getEstimateStuNum, { estimateId })
