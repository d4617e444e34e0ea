/**
 * Papers whose time has run out. They are handed in at once; without a line as soon as there is one, whatever page is
 * open then, and at the next start of the app.
 */
import { shallowReactive } from 'vue'
import { bus } from '@/phone/bus'
import { reloadAll } from '@/phone/pages'
import { showModal, showToast } from '@/phone/screen'
import { appInfo } from '../common/appInfo'
import { onSessionEnd } from '../store/sessionEnd'
import { hasArrivedSince } from '../tools/calls/sendOnce'
import { longerDelay, nextChance } from '../tools/calls/retry'
import { inSession } from '../tools/calls/session'
import { kindOf, logFault, refusalText } from '../tools/failure'
import { LATE_PAPERS, unsentAt, unsentPlaces } from '../tools/unsent'
import { postPaper, proofOf, type Paper } from './papers'
import { examProgress } from './progress'

interface KeptPaper extends Paper {
  /** Why the platform didn't take it: from then on only the learner tries again. */
  refusal?: string
}

export interface LatePaper {
  /** what the learner reads; nothing while it goes out for the first time */
  notice?: string
  /** absent while it is on its way */
  tryNow?: () => void
}

/** By what their answers are kept under. */
export const latePapers = shallowReactive(new Map<string, LatePaper>())
onSessionEnd(() => latePapers.clear())

const WAITING = '时间到，网络恢复后自动交卷'

/** A learner may belong to several schools, and every call is made in the one that is open. */
const placeOf = (examId: string) => `${LATE_PAPERS}${appInfo.orgCode} ${examId}`

/** What is on its way of an exam, whoever sends it. */
export const handInMark = (examId: string) => unsentAt(`exam ${examId}`).mark

/** Another window may be about to hand in the same paper. */
const alone = <T>(name: string, act: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request(name, act) : act()

function openPaper(examId: string) {
  const unsent = unsentAt<KeptPaper>(placeOf(examId))
  const mark = handInMark(examId)

  /** Nothing where the platform has it already: from another window or phone, or from a try whose answer was lost. */
  async function post() {
    const paper = unsent.content()
    if (!paper) return undefined
    const proof = proofOf(paper.kind, () => paper.named)
    const earlier = mark.earlier() ?? (paper.isFirst ? [] : undefined)
    if (await hasArrivedSince(proof, earlier)) return undefined
    mark.begin(earlier ?? (await proof.takeSnapshot?.().catch(() => null)) ?? null)
    return postPaper(paper, { isSilent: true })
  }

  function showRefusal(refusal: string) {
    const tryNow = () => {
      unsent.keep({ ...unsent.content()!, refusal: undefined })
      begin(examId, WAITING)
    }
    latePapers.set(examId, { notice: `试卷没有提交：${refusal}`, tryNow })
  }

  function takeRefusal(refusal: string) {
    mark.end()
    unsent.keep({ ...unsent.content()!, refusal })
    showRefusal(refusal)
    void showModal({ title: '试卷没有提交', content: refusal, showCancel: false, confirmText: '知道了' })
  }

  return { ...unsent, post: () => alone(placeOf(examId), post), showRefusal, takeRefusal }
}

async function send(examId: string): Promise<void> {
  const paper = openPaper(examId)
  for (let delay = longerDelay(); ; delay = longerDelay(delay)) {
    try {
      const points = await inSession(paper.post())
      paper.remove()
      handInMark(examId).end()
      examProgress(examId).remove()
      if (latePapers.get(examId)?.notice) showToast({ title: '试卷已提交' })
      latePapers.delete(examId)
      bus.emit('paperArrived', examId, points)
      // The page in sight may still show the exam as open.
      return reloadAll()
    } catch (reason) {
      if (kindOf(reason) === 'refused') return paper.takeRefusal(refusalText(reason) || '请稍后再试')
      if (kindOf(reason) !== 'unanswered') throw reason
    }
    const control = new AbortController()
    latePapers.set(examId, { notice: WAITING, tryNow: () => control.abort() })
    await inSession(nextChance(delay, control))
    latePapers.set(examId, { notice: WAITING })
  }
}

function begin(examId: string, notice?: string): void {
  latePapers.set(examId, { notice })
  send(examId).catch((reason) => logFault('paper not handed in', reason))
}

/** The learner may have been handing it in since before its time was over: if that `attempt` arrives, it counts. */
export async function handInLate(examId: string, paper: Paper, attempt?: Promise<unknown>): Promise<void> {
  unsentAt<KeptPaper>(placeOf(examId)).keep(paper)
  const notice = attempt && WAITING
  latePapers.set(examId, { notice })
  await attempt
  if (latePapers.has(examId)) begin(examId, notice)
}

/** For a paper that has been handed in by hand. */
export function forgetLatePaper(examId: string): void {
  unsentAt(placeOf(examId)).remove()
  latePapers.delete(examId)
}

/** Papers that the learner has left from earlier. */
export function sendLatePapers(): void {
  const beginning = placeOf('')
  for (const place of unsentPlaces(beginning)) {
    const examId = place.slice(beginning.length)
    if (latePapers.has(examId)) continue
    const { refusal } = unsentAt<KeptPaper>(place).content() ?? {}
    if (refusal) openPaper(examId).showRefusal(refusal)
    else begin(examId, WAITING)
  }
}
