/*
 * Prepares the sharing of a job and supplies the link's content when the page is shared. The page
 * first asks whether the user is a teacher of this job. Tapping share then runs `prepare`, which
 * for such a teacher fetches a user id before the popup opens. The share handler reads that id
 * only when it runs, so the id must be set by then; for other users it stays undefined.
 */
import { nextTick, ref, type Ref } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { JobRecord } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { useLoads } from '@/kernel_module/tools/pages/page'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { useBusy } from '@/kernel_module/tools/calls/sending'
import { pageShare } from '@/kernel_module/utils/share/shareLink'
import { signedIn } from '@/kernel_module/utils/signedIn'
import { isYes } from '@/kernel_module/utils/util'
import { onShareOf } from '@/phone/pages'

interface Sharing {
  /** opened from a list in the app, not by a link */
  isInside: boolean
  openPop: () => void
  onShare: () => void
}

/**
 * Shares a job. A teacher who manages the job and came by a link becomes the consultant of everybody who opens theirs.
 */
export function useJobShare(
  id: string,
  job: Readonly<Ref<JobRecord | null | undefined>>,
  { isInside, openPop, onShare }: Sharing,
) {
  // For a page opened inside the app the answer is false without a request, so `prepare` goes
  // straight to the popup.
  const own = usePageContent(
    async () => !isInside && isYes(await getAction(globel.isTeacher, { stationId: id }, { isSilent: true })),
  )
  useLoads(own, { everyShow: true })

  const handleUserId = ref<string>()
  const { isBusy: isPreparing, run } = useBusy()

  async function prepare() {
    if (own.data.value) {
      handleUserId.value = (await getAction(globel.becomeMyStation, { stationId: id }))?.userId
      // Lets whatever renders `handleUserId` update before the popup opens.
      await nextTick()
    }
    openPop()
  }

  onShareOf(job, ({ jobName }) => {
    onShare()
    return pageShare({
      title: jobName,
      imageUrl: $store.user.orgLogo,
      regType: REG_TYPE.position,
      relationId: id,
      route: $mRoutesConfig.JOBDETAIL,
      query: { id },
      handleUserId: handleUserId.value,
    })
  })

  return { isOwn: own.data, handleUserId, isPreparing, share: signedIn(() => run(prepare)) }
}
