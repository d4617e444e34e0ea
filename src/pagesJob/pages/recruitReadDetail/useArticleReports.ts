/*
 * Sends tracking events about one article, with its id and the recommender taken from the page's
 * options. The view is reported when the record arrives, comments and shares when they happen, and
 * the reading time when the dwell measurement delivers a duration. The events share their article
 * data through `material`, except the page close, which has its own set of fields.
 */
import { watch } from 'vue'
import type { ArticleRecord } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { lead, saCommonFunc, saTrack, visitor } from '@/kernel_module/lib/track'
import type { TrackedEvent } from '@/kernel_module/lib/trackedEvents'
import { useDwell } from '@/kernel_module/tools/pages/dwell'
import { useLoads } from '@/kernel_module/tools/pages/page'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { useBus } from '@/phone/bus'
import { usePageOptions, usePageRecord } from '@/phone/pages'

/** Reports which article is read, for how long, and who recommended it. */
export function useArticleReports(article: PageContent<ArticleRecord | null>) {
  const {
    id,
    shareStuId: recommendId = '',
    shareStuName: recommendName = '',
  } = usePageOptions('JOB_RECRUITREADDETAIL')
  const pageUrl = `/${usePageRecord().route}`
  // A function, because the title is undefined until the article has loaded; each report reads it
  // anew.
  const title = () => article.data.value?.title

  const material = () => ({
    ...visitor(),
    recommendId,
    recommendName,
    matId: id,
    matName: title(),
    matType: REG_TYPE.article,
  })
  // Fields in `more` replace shared ones of the same name.
  const report = (event: TrackedEvent, more = {}) => saCommonFunc(event, { ...material(), ...more })

  function reportClose(pageStayTime: string) {
    const { licenseCode, onlyId } = currentUser()
    saTrack('pageclose', {
      ...lead(),
      pageStayTime,
      pageUrl,
      type: REG_TYPE.article,
      linkId: id,
      linkName: title(),
      recommendId,
      recommendName,
      licenseCode,
      handleUserId: onlyId || '',
    })
  }

  const dwell = useDwell((duration) => {
    reportClose(duration)
    report('mat_duration', { duration })
  })
  useLoads(dwell.begin)

  // A null record reports nothing, but a reload that brings a new record reports another view.
  watch(article.data, (found) => found && report('mat_watch'))
  // Comments announced while the dwell time isn't running don't count for this article.
  useBus('submitComment', () => dwell.isRunning() && report('mat_comment'))

  return { reportShare: () => report('mat_share') }
}
