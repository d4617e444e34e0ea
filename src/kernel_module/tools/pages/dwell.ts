/** How long a page is read. */
import { onScopeDispose } from 'vue'
import { onHide, onUnload } from '@/phone/pages'

const EVERY = 180_000

/**
 * Tells the whole seconds since it last did: every three minutes (`every`, in ms; 0: never), and when the page is covered or left.
 * It begins with each load of the page, not when somebody comes back to it.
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
    /** for what the page counts only while it does this, such as shares */
    isRunning: () => isRunning,
  }
}
