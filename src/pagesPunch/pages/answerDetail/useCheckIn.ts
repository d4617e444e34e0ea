import { leavePoints } from '@/components/bubble/leavePoints'
import { getAction, postJson, underOverlay } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { PunchAnswerRecord } from '@/kernel_module/api/paths'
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

/** Handing in a day's answers is the check-in: once, whatever it takes, and then there is the report. */
export function useCheckIn({ themeId, punchId, punchDay }: Day) {
  const page = usePageRecord()
  const startTime = Date.now()

  async function hasCheckedIn(): Promise<boolean> {
    const day = await getAction(globel.punchGetThemeRecord, { themeId, punchDay })
    return isYes(day?.isThemePunchRecord)
  }

  function showReport() {
    // What tells of the day loads again.
    reloadAllWhenShown()
    const query = { punchId, themeId, punchDay }
    leadOnFrom(page, () => $mRouter.redirectTo({ route: $mRoutesConfig.ANSWERRESULT, query }))
  }

  const { isSending, run } = useSending(
    { isProcessed: hasCheckedIn },
    { mark: usePageMark(), onEarlierAttempt: showReport },
  )

  async function post(punchAnswerVos: PunchAnswerRecord[]) {
    const times = (Date.now() - startTime) / 1000
    const { shareStuId } = $store.user.userInfo
    try {
      return await underOverlay(
        postJson(globel.punchCard, { punchId, themeId, times, shareStuId, punchAnswerVos }),
      )
    } catch (reason) {
      // Who has checked in already, on another phone for one, is refused.
      if (kindOf(reason) === 'refused' && (await hasCheckedIn())) return null
      throw reason
    }
  }

  function checkIn(answers: PunchAnswerRecord[]) {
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
