import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { withId } from '@/kernel_module/api/path'
import type { ScoreLookup } from '@/kernel_module/api/paths'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { isYes } from '@/kernel_module/utils/util'
import { usePageOptions } from '@/phone/pages'
import { onShareCampaign } from '../../components/campaigns/onShareCampaign'

/** The learner hasn't booked the lookup yet. */
export const isUnbooked = ({ isAppointed }: ScoreLookup) => !isYes(isAppointed)

/** The exam that the page was opened with. */
export function useLookup() {
  const { id } = usePageOptions('FINDINDEX', 'FINDFORM', 'FINDDETAIL')
  return { id, lookup: usePageContent(() => getAction(withId(globel.getScoreLookup, id))) }
}

/** Like `useLookup`, and makes the page shareable. */
export function useSharedLookup() {
  const found = useLookup()
  onShareCampaign(() => found.lookup.data.value)
  return found
}
