/**
 * Papers of exams and live quizzes whose time is over. The app hands them in at once. If it is offline, it tries again
 * once it is online, even if another page is open, and at its next start.
 */
import { until } from '@vueuse/core'
import { shallowReactive, type Ref } from 'vue'
import { reloadAll } from '@/phone/pages'
import { showModal, showToast } from '@/phone/screen'
import type { ExamPoints } from '../api/paths'
import { appInfo } from '../common/appInfo'
import { onSessionEnd } from '../store/sessionEnd'
import { longerDelay, nextChance } from '../tools/calls/retry'
import { ask, askForSnapshot } from '../tools/calls/sendOnce'
import { inSession } from '../tools/calls/session'
import { kindOf, logFault, refusalText } from '../tools/failure'
import { LATE_PAPERS, unsentAt, unsentPlaces } from '../tools/unsent'
import { postPaper, proofOf, type Paper } from './papers'
import { examProgress } from './progress'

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

interface StoredPaper extends Paper {
  /** Why the backend refused it. After that, only the learner can try again. */
  refusal?: string
}

/** Include the school: a learner may belong to several, and requests go to the current one. */
const placeOf = (examId: string) => `${LATE_PAPERS}${appInfo.orgCode} ${examId}`
const storedPaper = (examId: string) => unsentAt<StoredPaper>(placeOf(examId))

/** The mark of a request that hands in this exam, whether the exam page or this file sends it. */
export const handInMark = (examId: string) => unsentAt(`exam ${examId}`).mark

/** Takes a lock, because another browser window may be about to hand in the same paper. */
const inOneWindow = <T>(examId: string, action: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request(placeOf(examId), action) : action()

/** Sends nothing if the backend has the paper from another window or phone, or from an earlier attempt. */
async function post(examId: string): Promise<ExamPoints | null | undefined> {
  const paper = storedPaper(examId).content()
  if (!paper) return undefined
  const mark = handInMark(examId)
  const proof = proofOf(paper.kind, () => paper.ids)
  const before = mark.earlier() ?? (paper.isFirst ? [] : undefined)
  if (before && (await ask(() => proof.isProcessed(before)))) return undefined
  mark.begin(before ?? (await askForSnapshot(proof)))
  return postPaper(paper, { isSilent: true })
}

function finish(examId: string, points?: ExamPoints | null): void {
  if (latePapers.get(examId)?.notice) showToast({ title: '试卷已提交' })
  forgetLatePaper(examId)
  handInMark(examId).end()
  examProgress(examId).end(points)
  // The page on the screen may still show the exam as open.
  reloadAll()
}

function showRefusal(examId: string, refusal: string): void {
  const tryNow = () => {
    const stored = storedPaper(examId)
    stored.keep({ ...stored.content()!, refusal: undefined })
    begin(examId, WAITING)
  }
  latePapers.set(examId, { notice: `试卷没有提交：${refusal}`, tryNow })
}

function refuse(examId: string, refusal: string): void {
  const stored = storedPaper(examId)
  stored.keep({ ...stored.content()!, refusal })
  handInMark(examId).end()
  showRefusal(examId, refusal)
  void showModal({ title: '试卷没有提交', content: refusal, showCancel: false, confirmText: '知道了' })
}

async function sendUntilAnswered(examId: string): Promise<void> {
  for (let delay = longerDelay(); ; delay = longerDelay(delay)) {
    try {
      return finish(examId, await inSession(inOneWindow(examId, () => post(examId))))
    } catch (reason) {
      if (kindOf(reason) === 'refused') return refuse(examId, refusalText(reason) || '请稍后再试')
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
  sendUntilAnswered(examId).catch((reason) => logFault('paper not handed in', reason))
}

/** The learner may have started to hand it in just before the end (`isSending`). If that succeeds, it counts. */
export async function handInLate(
  examId: string,
  paper: Paper,
  isSending: Readonly<Ref<boolean>>,
): Promise<void> {
  storedPaper(examId).keep(paper)
  const notice = isSending.value ? WAITING : undefined
  latePapers.set(examId, { notice })
  await until(isSending).toBe(false)
  if (latePapers.has(examId)) begin(examId, notice)
}

/** Call this after the learner has handed in the paper. */
export function forgetLatePaper(examId: string): void {
  storedPaper(examId).remove()
  latePapers.delete(examId)
}

/** Hands in the learner's papers from earlier runs of the app. */
export function sendLatePapers(): void {
  const prefix = placeOf('')
  for (const place of unsentPlaces(prefix)) {
    const examId = place.slice(prefix.length)
    if (latePapers.has(examId)) continue
    const refusal = storedPaper(examId).content()?.refusal
    if (refusal) showRefusal(examId, refusal)
    else begin(examId, WAITING)
  }
}
