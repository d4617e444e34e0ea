import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { NOT_BEGUN, RECORDED } from '@/kernel_module/common/lessonState'
import { watch } from 'vue'
import { onHide, onShow, onUnload, reloadAll } from '@/phone/pages'
import type { Lesson } from './useLesson'

const REPORT = 120_000

/** Positions reported by this phone. Any other position in the lesson's record comes from another phone. */
const toldHere = new Set<string>()
export const isToldHere = (scheduleId: string, lastWatchTime: number) =>
  toldHere.has(`${scheduleId} ${lastWatchTime}`)

const wholeSeconds = () => Math.floor(Date.now() / 1000)

/** The `report` of each open player. Those below the last one continue to report, but only its time counts. */
const players: (() => void)[] = []
/** The end of the last reported time. All players share it, so that no second counts twice. */
let scanBeginTime = 0

/**
 * Reports how long the learner stays in the lesson, including time in the background, and the position in a recording.
 * `place` returns undefined if there is no position yet.
 */
export function useWatchReports({ lesson, status }: Lesson, place: () => number | undefined): void {
  // The player below reports its time until now.
  players.at(-1)?.()
  players.push(report)
  scanBeginTime = wholeSeconds()
  const isOnTop = () => players.at(-1) === report
  let timer: ReturnType<typeof setInterval> | undefined
  // Time spent waiting for the teacher doesn't count.
  watch(status, (_, before) => before === NOT_BEGUN && isOnTop() && (scanBeginTime = wholeSeconds()))

  /** Resolves after the latest report, with whether it arrived. */
  let told: Promise<boolean> = Promise.resolve(false)

  /** Silent, because the learner can't do anything about a failure. */
  function tell(path: string, fields: object): Promise<boolean> {
    const report = postAction(path, fields, { isSilent: true }).then(
      () => true,
      () => false,
    )
    told = Promise.all([report, told]).then(([hasArrived]) => hasArrived)
    return report
  }

  /** Report each position only once: another phone may have continued since. */
  let toldPlace: string | undefined

  async function tellPlace(at: number) {
    const { classesId, scheduleId } = lesson.value
    const lastWatchTime = String(Math.round(at))
    if (lastWatchTime === toldPlace) return
    toldHere.add(`${scheduleId} ${lastWatchTime}`)
    const hasArrived = await tell(globel.saveLastWatchTime, { classesId, scheduleId, lastWatchTime })
    if (hasArrived) toldPlace = lastWatchTime
  }

  function report() {
    const { activityId, classesId, planclassesId, scheduleId } = lesson.value
    const now = wholeSeconds()
    if (isOnTop()) {
      // Timers pause while the phone sleeps. Don't report that time as watched.
      const span = { beginTime: scanBeginTime, endTime: Math.min(now, scanBeginTime + REPORT / 1000) }
      if (status.value !== NOT_BEGUN)
        void tell(globel.addLiveWatchInfo, { activityId, classesId, planclassesId, scheduleId, ...span })
      scanBeginTime = now
    }
    const at = place()
    if (status.value === RECORDED && at !== undefined) void tellPlace(at)
  }

  onShow(() => {
    timer ??= setInterval(report, REPORT)
  })
  onHide(report)
  onUnload(() => {
    clearInterval(timer)
    report()
    players.splice(players.indexOf(report), 1)
    // The page below shows the watched time and the position, so reload it.
    void told.then((hasArrived) => hasArrived && reloadAll())
  })
}
