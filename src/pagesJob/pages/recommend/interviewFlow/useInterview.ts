/*
 * Leads a learner through an interview, one step at a time. Loading first checks the interview's
 * state, then keeps the unfinished steps; with none left, the page gives way to the report or goes
 * back. For the current step, `watched` unlocks the reply and `finish` moves on, and both ignore a
 * step that is no longer current. Navigation needs this page on top, so a late response can't move
 * a learner who has gone elsewhere.
 */
import { computed, onScopeDispose, ref } from 'vue'
import { getAction, postAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import type { InterviewStep } from '@/kernel_module/api/paths'
import { withId } from '@/kernel_module/api/path'
import { $mRouter } from '@/kernel_module/common/router'
import { $mRoutesConfig } from '@/kernel_module/common/routes'
import { usePageContent } from '@/kernel_module/tools/pages/pageContent'
import { isYes } from '@/kernel_module/utils/util'
import { topPage, usePageRecord } from '@/phone/pages'
import { showToast } from '@/phone/screen'

// Types are strings or numbers.
export const hasVideo = ({ requireType }: InterviewStep) => String(requireType) === '0'
const replies: Record<string, 'speak' | 'test' | undefined> = { 0: 'speak', 1: 'test' }
/**
 * An unknown or absent type counts as 'none', so such a step ends together with its video.
 */
const replyOf = ({ replyType }: InterviewStep) => replies[String(replyType)] ?? 'none'

/** The interview's remaining steps in order, and then its report. */
export function useInterview(stationId: string) {
  const flow = usePageContent(loadSteps)
  const steps = computed(() => flow.data.value ?? [])
  const current = ref(0)
  /** The learner has watched this step's video. */
  const isWatched = ref(false)
  const step = computed(() => steps.value.at(current.value))

  const page = usePageRecord()
  const isOnTop = () => topPage.value === page
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  /** Replaces the interview page, which is empty now. */
  function openReport() {
    if (isOnTop()) $mRouter.redirectTo({ route: $mRoutesConfig.SAVERESOURCE, query: { stationId } })
  }

  function leave() {
    if (!isOnTop()) return
    showToast({ title: '该岗位未设置流程', duration: 3000 })
    // The learner may open another page within these two seconds, so the timer checks again before
    // it goes back.
    timer = setTimeout(() => isOnTop() && $mRouter.back(), 2000)
  }

  async function loadSteps(): Promise<InterviewStep[]> {
    const state = await postAction(withId(globel.checkIsFinish, stationId))
    // null, 0 and 1 go on to the steps; another state, such as 2, opens the report without asking
    // for them.
    if (state !== null && !['0', '1'].includes(String(state))) {
      openReport()
      return []
    }
    const all = (await getAction(withId(globel.getFlows, stationId))) ?? []
    const left = all.filter(({ isFinish }) => !isYes(isFinish))
    if (!all.length) leave()
    else if (!left.length) openReport()
    return left
  }

  function finish(done: InterviewStep) {
    if (done !== step.value) return
    // On the last of three steps, 2 + 1 >= 3 opens the report, and `current` stays at 2.
    if (current.value + 1 >= steps.value.length) return openReport()
    current.value += 1
    // Without this reset, the next step's reply would show before its video has played.
    isWatched.value = false
  }

  function watched(done: InterviewStep) {
    if (done !== step.value) return
    isWatched.value = true
    if (replyOf(done) === 'none') finish(done)
  }

  /** Preloads the next step's video. */
  const videos = computed(() =>
    [current.value, current.value + 1]
      .filter((at) => steps.value[at] && hasVideo(steps.value[at]))
      .map((at) => ({ at, step: steps.value[at], isCurrent: at === current.value })),
  )
  /** The current step's kind of answer; undefined while its video plays. */
  const reply = computed(() => {
    if (!step.value || (hasVideo(step.value) && !isWatched.value)) return undefined
    return replyOf(step.value)
  })

  return { flow, current, step, videos, reply, watched, finish }
}
