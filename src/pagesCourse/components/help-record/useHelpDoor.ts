/*
 * Provides the function that leads to a help record, and a flag that tells whether it is running.
 */
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $goto } from '@/kernel_module/common/router'
import { whileAwaited } from '@/kernel_module/tools/pages/latest'
import { useBusy } from '@/kernel_module/tools/calls/sending'
import { signedIn } from '@/kernel_module/utils/signedIn'

/** Opens a product's help record. The first time, this creates the record. */
export function useHelpDoor(page: 'FRIENDSHELPDETAILS' | 'COMMANDERHELP') {
  const { isBusy: isOpening, run } = useBusy()

  const openHelp = signedIn(({ id, helperRecordId }: { id: string; helperRecordId?: string }) =>
    run(async () => {
      // Taken before the request, so that a late answer doesn't navigate once the learner has left
      // the page.
      const isAwaited = whileAwaited()
      // With `||`, an empty id also counts as no record yet.
      const activityId = helperRecordId || (await getAction(globel.startHelp, { productId: id }))?.id
      if (activityId && isAwaited()) $goto(page, { activityId })
    }),
  )

  return { openHelp, isOpening }
}
