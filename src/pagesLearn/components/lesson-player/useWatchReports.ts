import { postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { NOT_BEGUN, RECORDED } from '@/kernel_module/common/lessonState'
import { watch } from 'vue'
import { onHide, onShow, onUnload, reloadAll } from '@/phone/pages'
import type { Lesson } from './useLesson'

const REPORT = 120_000

/** Where lessons were left, as this phone has told it. Whatever else the platform says comes from another one. */
const toldHere = new Set<string>()
export const isToldHere = (scheduleId: string, lastWatchTime: number) =>
  toldHere.has(`${scheduleId} ${lastWatchTime}`)

const wholeSeconds = () => Math.floor(Date.now() / 1000)

/**
 * Tells the platform how long the learner stays with the lesson, hidden time included, and where a recording was left.
 * `place` answers nothing before there is one.
 */
export function useWatchReports({ lesson, status }: Lesson, place: () => number | undefined): void {
  let scanBeginTime = wholeSeconds()
  let timer: ReturnType<typeof setInterval> | undefined
  // Waiting for the teacher is no watching.
  watch(status, (_, before) => before === NOT_BEGUN && (scanBeginTime = wholeSeconds()))

  /** Answers, once the platform has heard of the last report, whether that one arrived. */
  let told: Promise<boolean> = Promise.resolve(false)

  /** Nobody could do anything about a failure. */
  function tell(path: string, fields: object): Promise<boolean> {
    const report = postAction(path, fields, { isSilent: true }).then(
      () => true,
      () => false,
    )
    told = Promise.all([report, told]).then(([hasArrived]) => hasArrived)
    return report
  }

  /** A lesson that lies here tells it once: another phone may have gone on since. */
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
    const endTime = wholeSeconds()
    if (status.value !== NOT_BEGUN) {
      const span = { beginTime: scanBeginTime, endTime }
      void tell(globel.addLiveWatchInfo, { activityId, classesId, planclassesId, scheduleId, ...span })
      scanBeginTime = endTime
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
    // The page that the learner is back on shows how much they have heard, and where they were.
    void told.then((hasArrived) => hasArrived && reloadAll())
  })
}
