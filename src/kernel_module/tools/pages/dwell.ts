import { onScopeDispose } from 'vue'
import { onHide, onUnload } from '@/phone/pages'

/** in milliseconds */
const EVERY = 180_000

/**
 * Reports how long a page is read, in whole seconds since the last report: every three minutes (`every`, in ms; 0:
 * never), and when the page is covered or left. Each load of the page restarts it; returning to the page doesn't.
 *
 *   const dwell = useDwell((duration) => saCommonFunc('job_duration', { duration }))
 *   usePage({ loads: [dwell.begin, job] })
 */
export function useDwell(report: (duration: string) => void, every = EVERY) {
  let since = Date.now()
  let timer: ReturnType<typeof setInterval> | undefined
  let isRunning = false

  function tell() {
    const duration = String(Math.round((Date.now() - since) / 1000))
    since = Date.now()
    report(duration)
  }

  function stop() {
    clearInterval(timer)
    isRunning = false
  }

  function begin() {
    stop()
    since = Date.now()
    isRunning = true
    if (every) timer = setInterval(tell, every)
  }

  function end() {
    stop()
    tell()
  }

  onHide(end)
  onUnload(end)
  onScopeDispose(stop)

  return {
    begin,
    /** for events that only count while the page is being read, such as shares */
    isRunning: () => isRunning,
  }
}
