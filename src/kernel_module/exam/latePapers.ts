/**
 * Exam papers whose time is over. The app hands them in at once. If it is offline, it tries again once it is online,
 * whatever page is open, and at its next start.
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
  /** Why the backend refused it. After that, only the learner can try again. */
  refusal?: string
}

export interface LatePaper {
  /** text for the learner; `undefined` during the first attempt */
  notice?: string
  /** `undefined` while an attempt is running */
  tryNow?: () => void
}

/** By the id under which the answers are stored. */
export const latePapers = shallowReactive(new Map<string, LatePaper>())
onSessionEnd(() => latePapers.clear())

const WAITING = '时间到，网络恢复后自动交卷'

/** Include the school: a learner may belong to several, and requests go to the current one. */
const placeOf = (examId: string) => `${LATE_PAPERS}${appInfo.orgCode} ${examId}`

/** The mark of a request that hands in this exam, whether the exam page or this file sends it. */
export const handInMark = (examId: string) => unsentAt(`exam ${examId}`).mark

/** Takes a lock, because another browser window may be about to hand in the same paper. */
const alone = <T>(name: string, act: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request(name, act) : act()

function openPaper(examId: string) {
  const unsent = unsentAt<KeptPaper>(placeOf(examId))
  const mark = handInMark(examId)

  /** Sends nothing if the backend has the paper from another window or phone, or from an earlier attempt. */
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
      // The page on the screen may still show the exam as open.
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

/** The learner may have started to hand it in just before the end. If that `attempt` succeeds, it counts. */
export async function handInLate(examId: string, paper: Paper, attempt?: Promise<unknown>): Promise<void> {
  unsentAt<KeptPaper>(placeOf(examId)).keep(paper)
  const notice = attempt && WAITING
  latePapers.set(examId, { notice })
  await attempt
  if (latePapers.has(examId)) begin(examId, notice)
}

/** Call this after the learner has handed in the paper. */
export function forgetLatePaper(examId: string): void {
  unsentAt(placeOf(examId)).remove()
  latePapers.delete(examId)
}

/** Hands in the learner's papers from earlier runs of the app. */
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
