import { watch } from 'vue'
import type { ArticleRecord } from '@/kernel_module/api/paths'
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { saCommonFunc, saTrack } from '@/kernel_module/lib/track'
import type { TrackedEvent } from '@/kernel_module/lib/trackedEvents'
import { useDwell } from '@/kernel_module/tools/pages/dwell'
import { useLoads } from '@/kernel_module/tools/pages/page'
import type { PageContent } from '@/kernel_module/tools/pages/pageContent'
import { currentUser } from '@/kernel_module/tools/calls/session'
import { useBus } from '@/phone/bus'
import { usePageOptions, usePageRecord } from '@/phone/pages'

/** Tells what is read, for how long, and by whose recommendation. */
export function useArticleReports(article: PageContent<ArticleRecord | null>) {
  const {
    id,
    shareStuId: recommendId = '',
    shareStuName: recommendName = '',
  } = usePageOptions('JOB_RECRUITREADDETAIL')
  const pageUrl = `/${usePageRecord().route}`
  const title = () => article.data.value?.title

  function material() {
    const { sid, oid, onlyId: coid = '', id: userId, stuName, nickName, telphone, teacher } = currentUser()
    return {
      sid,
      oid,
      coid,
      userId,
      userName: stuName || nickName,
      phone: telphone,
      roleType: teacher ? 'counselor' : 'student',
      terminal: 'c_miniapp',
      recommendId,
      recommendName,
      matId: id,
      matName: title(),
      matType: REG_TYPE.article,
    }
  }
  const report = (event: TrackedEvent, more = {}) => saCommonFunc(event, { ...material(), ...more })

  function reportClose(pageStayTime: string) {
    const { id: stuId, stuName, nickName, telphone, licenseCode, sid, oid, onlyId } = currentUser()
    saTrack('pageclose', {
      pageStayTime,
      pageUrl,
      type: REG_TYPE.article,
      linkId: id,
      linkName: title(),
      recommendId,
      recommendName,
      stuId,
      stuName,
      nickName,
      telphone,
      licenseCode,
      sid,
      oid,
      handleUserId: onlyId || '',
    })
  }

  const dwell = useDwell((duration) => {
    reportClose(duration)
    report('mat_duration', { duration })
  })
  useLoads(dwell.begin)

  watch(article.data, (found) => found && report('mat_watch'))
  useBus('submitComment', () => dwell.isRunning() && report('mat_comment'))

  return { reportShare: () => report('mat_share') }
}
