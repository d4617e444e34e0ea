import { readonly, ref, type Ref } from 'vue'
import { reloadAll } from '@/phone/pages'
import { hideToast, screen, showToast } from '@/phone/screen'
import { logFault } from '../failure'
import { findOutcome, hasArrivedSince, NoResult, sendOnce, type Mark, type Proof } from './sendOnce'

type Failed = (reason: unknown) => void

/** Runs one action at a time and ignores further taps: for buttons that open, create or load something. */
export function useBusy(failed: Failed = (reason) => logFault('action failed', reason)) {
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
  /** Remembers a request that is under way when the app closes; the next `useSending` there finds out about it. */
  mark?: Mark
  /** An earlier attempt has arrived after all: from before the app closed, or found by a second tap. The page stays open. */
  onEarlierAttempt?: () => unknown
}

type Done<T> = (answer: Awaited<T> | undefined) => unknown

interface Sending<Run> {
  isSending: Readonly<Ref<boolean>>
  run: Run
}
/** `its`: the proof for this one, where the page sends several things. */
type Run = <T>(post: () => T, done?: Done<T>, its?: Proof) => Promise<void>
type RunWithProof = <T>(post: () => T, done: Done<T> | undefined, its: Proof) => Promise<void>

function sayArrivedEarlier(): void {
  showToast({ title: '上次的提交已经成功' })
  reloadAll()
}

/**
 * For buttons that change something on the backend. They send one thing at a time, and each thing once. `done` runs when the
 * backend has processed it, even if the response was lost.
 *
 *   const { isSending, run } = useSending({ isProcessed: async () => isYes(await getAction(globel.X)) })
 *   run(() => postJson(globel.Y, record), () => showToast({ title: '提交成功' }))
 */
export function useSending(proof: Proof, rules?: SendingRules): Sending<Run>
/** For pages that pass a proof to each `run`. */
export function useSending(proof?: undefined, rules?: SendingRules): Sending<RunWithProof>
export function useSending(
  proof?: Proof,
  { failed, mark, onEarlierAttempt = sayArrivedEarlier }: SendingRules = {},
) {
  const { isBusy: isSending, run: runAlone } = useBusy(failed)
  /** The last attempt, if it had no result. The backend may still process it. */
  let lost: (Pick<NoResult, 'before'> & { content: string }) | undefined
  /** What the user read when the last attempt failed. */
  let failureToast: typeof screen.toast

  const run = <T>(post: () => T, done?: Done<T>, its = proof!): Promise<void> =>
    runAlone(async () => {
      // Hide it, or it would cover the result of this attempt.
      if (screen.toast === failureToast) hideToast()
      const content = its.content?.() ?? ''
      const hasArrived = lost?.content === content && (await hasArrivedSince(its, lost.before))
      lost = undefined
      // A state that is as wanted counts as done. Of several equal things, the user may want one more.
      if (hasArrived && 'takeSnapshot' in its) return onEarlierAttempt()
      try {
        const answer = hasArrived ? undefined : await sendOnce(async () => post(), its, mark)
        await done?.(answer as Awaited<T> | undefined)
      } catch (reason) {
        failureToast = screen.toast
        if (reason instanceof NoResult) lost = { content, before: reason.before }
        throw reason
      }
    })

  const before = mark?.earlier()
  if (mark && before !== undefined && proof) {
    void runAlone(async () => {
      // The proof may use what the page declares after this line.
      await Promise.resolve()
      if (await findOutcome(proof, before, mark.end)) await onEarlierAttempt()
    })
  }

  return { isSending, run }
}
