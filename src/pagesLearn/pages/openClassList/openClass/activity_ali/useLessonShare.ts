/*
 * Offers two ways to share a lesson and runs the chosen one. The first sends a link built from the
 * lesson's fields, the second opens the poster through the caller's callback and reports that to
 * analytics. Both read the lesson when they run, so they use its current values.
 */
import { REG_TYPE } from '@/kernel_module/common/baseInfo'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { saCommonFunc, visitor } from '@/kernel_module/lib/track'
import { getShareUrl } from '@/kernel_module/utils/busUtils'
import { canSharePages, sharePage } from '@/kernel_module/utils/share/sharePage'
import { showActionSheet } from '@/phone/screen'
import type { Lesson } from '../../../../components/lesson-player/useLesson'

/** Shares the lesson's class, as a link to a chat or as a poster to Moments. */
export function useLessonShare({ lesson }: Lesson, openPoster: () => void) {
  function record() {
    const { classesId, planclassesId, scheduleId, shareTitle, shareIcon, classesName } = lesson.value
    const title = shareTitle || classesName || ''
    const query = { classesId, planclassesId, scheduleId }
    return getShareUrl(REG_TYPE.schedule, scheduleId, title, shareIcon, $mRoutesConfig.OPENCLASS, query)
  }

  function sharePoster() {
    openPoster()
    const { classesId, classesName, scheduleId, scheduleName } = lesson.value
    saCommonFunc('dly_share_classes', {
      ...visitor(),
      classesid: classesId,
      classesname: classesName,
      scheduleid: scheduleId,
      schedulename: scheduleName,
    })
  }

  const shareCard = () => canSharePages() && sharePage(record(), 'WXSceneSession')

  return async function openShare() {
    // The order has to match the entries of the sheet, because the chosen index picks the
    // function.
    const ways = [shareCard, sharePoster]
    // An index without a function shares nothing.
    await ways[await showActionSheet({ itemList: ['分享到微信', '分享到朋友圈'] })]?.()
  }
}
