import type { App } from '../support/app'

/** Reads how many ms the page itself has worked so far, however busy the machine is. */
export async function workOf({ page }: App): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    const parts = metrics.filter(({ name }) => /^(Script|Layout|RecalcStyle)Duration$/.test(name))
    return parts.reduce((sum, { value }) => sum + value * 1000, 0)
  }
}

interface TraceEvent {
  name: string
  ph: string
  tid: number
  ts: number
  dur?: number
  tdur?: number
}

/** How many ms the main thread works from one `performance.mark` to the end of the task that sets the other. */
export async function workBetween({ page }: App, marks: [string, string], act: () => Promise<unknown>) {
  const session = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  session.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])))
  const isOver = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve))
  const includedCategories = ['blink.user_timing', 'disabled-by-default-devtools.timeline']
  await session.send('Tracing.start', { transferMode: 'ReportEvents', traceConfig: { includedCategories } })
  await act()
  await session.send('Tracing.end')
  await isOver
  await session.detach()
  const [from, to] = marks.map((mark) => events.find(({ name }) => name === mark)!)
  return events
    .filter(({ name, ph, tid }) => name === 'RunTask' && ph === 'X' && tid === from.tid)
    .filter(({ ts, dur = 0 }) => ts + dur > from.ts && ts < to.ts)
    .reduce((sum, { tdur = 0 }) => sum + tdur / 1000, 0)
}
