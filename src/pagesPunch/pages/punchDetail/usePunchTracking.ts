import { watch, type Ref } from 'vue'
import type { ThemeDayRecord } from '@/kernel_module/api/paths'
import { saCommonFunc, saContainBase } from '@/kernel_module/lib/track'
import { useDwell } from '@/kernel_module/tools/pages/dwell'
import { useBus } from '@/phone/bus'

interface PunchTrackingRecord {
  punchname?: string
  punchid?: string
  themeid?: string
  subjecttype?: string
  dayno?: number | string
  punchday?: string
  themename?: string
  duration?: string
}

const EVERY = 60_000

/** Analytics of this page: who views a task, for how long, and who shares it. */
export function usePunchTracking(data: Readonly<Ref<ThemeDayRecord | undefined>>) {
  /** Each report adds its fields here, so that the next one has them, too. */
  let base: PunchTrackingRecord = {}

  watch(data, (record) => {
    const { nowThemeVo: theme, nowThemePunchVo: task } = record ?? {}
    if (!theme || !task) return
    base = {
      punchname: task.name,
      punchid: task.id,
      themeid: theme.id,
      subjecttype: theme.subjectType,
      dayno: theme.dayNo,
      punchday: task.punchDay,
      themename: theme.name,
    }
    saContainBase('theme_punch_watch', base as Record<string, unknown>)
  })

  const dwell = useDwell((duration) => {
    base.duration = duration
    saCommonFunc('theme_punch_duration', base as Record<string, unknown>)
  }, EVERY)
  const share = () => saContainBase('theme_punch_share', base as Record<string, unknown>)
  useBus('sharePunch', () => dwell.isRunning() && share())

  return { begin: dwell.begin, share, base: () => base }
}
