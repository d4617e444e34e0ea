import { readonly, ref, type Ref } from 'vue'
import { logFault } from '../failure'
import { deliver, hasArrivedEarlier, type Arrival, type Known, type Mark } from './arrival'

type Failed = (reason: unknown) => void

/** One thing at a time, whatever is tapped meanwhile: for buttons that open, make or bring something. */
export function useBusy(failed: Failed = (reason) => logFault('could not be done', reason)) {
  const isBusy = ref(false)

  async function run(action: () => unknown): Promise<void> {
    if (isBusy.value) return
    isBusy.value = true
    try {
      await action()
    } catch (reason) {
      failed(reason)
    } finally {
      isBusy.value = false
    }
  }

  return { isBusy: readonly(isBusy), run }
}

interface SendingRules {
  failed?: Failed
  /** Remembers what is on its way, should the app close before there is an answer. */
  mark?: Mark
  /** The platform has what was on its way then. */
  arrivedEarlier?: () => unknown
}

type Done<T> = (answer: Awaited<T> | undefined) => unknown

interface Sending<Run> {
  isSending: Readonly<Ref<boolean>>
  run: Run
}
/** `its`: how to find out about this one, where the page sends several things. */
type Run = <T>(post: () => T, done?: Done<T>, its?: Arrival) => Promise<void>
type RunWithItsOwn = <T>(post: () => T, done: Done<T> | undefined, its: Arrival) => Promise<void>

/**
 * For buttons that change something on the platform: one thing is sent at a time, and it arrives once. What follows
 * happens when the platform has it, also where its answer was lost.
 *
 *   const { isSending, run } = useSending({ hasArrived: async () => !!(await getAction(globel.X)) })
 *   run(() => postJson(globel.Y, record), () => showToast({ title: '提交成功' }))
 */
export function useSending(arrival: Arrival, rules?: SendingRules): Sending<Run>
/** Where each has a way of its own to be found out about. */
export function useSending(arrival?: undefined, rules?: SendingRules): Sending<RunWithItsOwn>
export function useSending(arrival?: Arrival, { failed, mark, arrivedEarlier }: SendingRules = {}) {
  const { isBusy: isSending, run: runAlone } = useBusy(failed)
  const memory = mark ?? { tries: new Map<string, Known>() }

  const run = <T>(post: () => T, done?: Done<T>, its = arrival): Promise<void> =>
    runAlone(async () => {
      const answer = await deliver(async () => post(), its!, memory)
      await done?.(answer as Awaited<T> | undefined)
    })

  /** Nobody sends again what was on its way when the app closed, before that is known. */
  const before = mark?.earlier()
  if (mark && before !== undefined && arrival) {
    void runAlone(async () => {
      // What the page asks by is still being set up.
      await Promise.resolve()
      const isThere = await hasArrivedEarlier(arrival, before)
      mark.end()
      if (!isThere) return
      mark.tries.clear()
      await arrivedEarlier?.()
    })
  }

  return { isSending, run }
}
