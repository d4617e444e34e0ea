import { leavePoints } from '@/components/bubble/leavePoints'
import { getAction, postJson, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { useSending } from '@/kernel_module/tools/calls/sending'
import { kindOf } from '@/kernel_module/tools/failure'
import { usePageMark } from '@/kernel_module/tools/pages/draft'
import { isYes } from '@/kernel_module/utils/util'
import { leadOnFrom, reloadAllWhenShown, usePageRecord } from '@/phone/pages'

interface Day {
  themeId?: string
  punchId?: string
  punchDay?: string
}

/** Hands in a day's answers, which is the check-in, and then opens the report. There is only one check-in per day. */
export function useCheckIn({ themeId, punchId, punchDay }: Day) {
  const page = usePageRecord()
  const startTime = Date.now()

  async function hasCheckedIn(): Promise<boolean> {
    const day = await getAction(globel.punchGetThemeRecord, { themeId, punchDay })
    return isYes(day?.isThemePunchRecord)
  }

  function showReport() {
    // All pages that show this day have to reload.
    reloadAllWhenShown()
    const query = { punchId, themeId, punchDay }
    leadOnFrom(page, () => $mRouter.redirectTo({ route: $mRoutesConfig.ANSWERRESULT, query }))
  }

  const { isSending, run } = useSending(
    { isProcessed: hasCheckedIn },
    { mark: usePageMark(), onEarlierAttempt: showReport },
  )

  async function post(punchAnswerVos: object[]) {
    const times = (Date.now() - startTime) / 1000
    const { shareStuId } = $store.user.userInfo
    try {
      return await underOverlay(
        postJson(globel.punchCard, { punchId, themeId, times, shareStuId, punchAnswerVos }),
      )
    } catch (reason) {
      // The gateway refuses a second check-in, for example after one on another phone.
      if (kindOf(reason) === 'refused' && (await hasCheckedIn())) return null
      throw reason
    }
  }

  function checkIn(answers: object[]) {
    return run(
      () => post(answers),
      (earned) => {
        leavePoints('punchCardPoint', earned ?? {})
        showReport()
      },
    )
  }

  return { isSending, checkIn }
}
