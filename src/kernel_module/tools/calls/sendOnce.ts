/**
 * Submits something once, although responses get lost:
 *
 *   snapshot   read which records of this kind the backend has already
 *   send
 *   compare    response lost? read them again until there is a new one, or time is up
 *   done       there is one: continue as if the response had arrived
 *   failed     there is none: the user may try again
 *   unknown    the records can't be read: tell the user where to look
 *
 * If the snapshot fails, the app sends anyway and shows no toast: a purchase must work while the list of orders is down.
 */
import { reloadAllWhenShown } from '@/phone/pages'
import { closeModal, hideToast, isScreenUsed, showModal, showToast } from '@/phone/screen'
import { pause, within } from '@/phone/timing'
import { Failure, isOffline, kindOf, logFault, NoResponse, SessionOver } from '../failure'
import { askSilently, isGatewayReachable } from './ajax'
import { longerDelay, nextChance } from './retry'
import { inSession } from './session'

/** Ids, or other marks, of the records that the backend has. */
export type Snapshot = readonly string[]

/** How the app finds out whether the backend has processed something. */
export interface Check {
  /** Accepts only the submitted thing itself as proof, not just anything new. */
  isProcessed: (before: Snapshot) => Promise<boolean>
  /** For what can exist several times, such as orders. Without it, `isProcessed` compares a state with the wanted one. */
  takeSnapshot?: () => Promise<Snapshot>
  /** Tells a second attempt of the same from something new. */
  content?: () => string
  /** A sentence for the user, should the app find no result. */
  whereToLook?: string
  /** Replaces the toast after a failure. */
  failureText?: string
  /** How long (ms) a slow backend may take after the response was lost. */
  searchTime?: number
  /** No dialog while the outcome is unknown, because nobody waits for it or the page shows it. */
  isQuiet?: boolean
}

/** Where the app can't ask the backend, a sentence tells the user how to find out. */
export type Proof = Check | { whereToLook: string; isProcessed?: undefined; content?: () => string }

/** Proof for what can exist several times: `find` returns the ids of the records that equal the submitted one. */
export const newRecord = (find: () => Promise<Snapshot>) => ({
  takeSnapshot: find,
  isProcessed: async (before: Snapshot) => (await find()).some((id) => !before.includes(id)),
})

interface Written {
  id?: string
  content?: string
}

/** The same for a text in a list, newest first. `to` is whom it answers. */
export const newText = (
  text: string,
  load: () => Promise<readonly Written[] | null | undefined>,
  to = '',
) => ({
  ...newRecord(async () => {
    const same = (await load())?.filter(({ content }) => content?.trim() === text.trim())
    // Records without ids are counted.
    return same?.map(({ id }, at) => id ?? String(at)) ?? []
  }),
  content: () => `${to} ${text.trim()}`,
})

/** For a like and other switches that the gateway only toggles: `read` returns the state that it has. */
export const toggledFrom = (shown: boolean, read: () => Promise<boolean>) => ({
  isProcessed: async () => (await read()) !== shown,
  searchTime: 0,
  isQuiet: true,
})

/** For what may be done twice without harm, such as a choice or a login: the user just tries again. */
export const repeatable = {
  isProcessed: async () => false,
  failureText: '没有收到结果，请再试一次',
  searchTime: 0,
  isQuiet: true,
} satisfies Proof

/** Resolves to null where the gateway refuses to return a record that doesn't exist yet. */
export const nullIfRefused = <T>(answer: Promise<T>): Promise<T | null> =>
  answer.catch((reason: unknown) => {
    if (kindOf(reason) === 'refused') return null
    throw reason
  })

/** Remembers on the phone that a request is under way, in case the app closes before the response. */
export interface Mark {
  /** `null`: there is no snapshot. */
  begin: (before: Snapshot | null) => void
  end: () => void
  /** The snapshot of a request that was under way when the app closed. */
  earlier: () => Snapshot | null | undefined
}

/**
 * The response was lost, and the backend doesn't show a result. The request may still arrive: look again before the next
 * attempt.
 */
export class NoResult extends Failure {
  constructor(readonly before: Snapshot | null) {
    super('refused')
  }
}

/** How long (ms) a question to the backend may delay a submission. */
const ASK_TIME = 5000
const SEARCH_TIME = 5000
/** The `searchTime` for payouts and exchanges, which a busy backend may process late. */
export const LONG_SEARCH_TIME = 60_000
const SEARCH_DELAY = 2500
/** For questions after the submission, when nothing waits to be sent. */
const PATIENT_ASK_TIME = 10_000

/**
 * Asks the backend without toasts. Resolves with `undefined` if it doesn't say, or not within `time` (ms). Rejects only
 * if the phone is offline or the session has ended.
 */
export async function ask<T>(
  question: () => Promise<T>,
  time = ASK_TIME,
  isRetry = false,
): Promise<T | undefined> {
  try {
    return await inSession(within(time, askSilently(question)))
  } catch (reason) {
    const isReachable = reason instanceof NoResponse && (await inSession(isGatewayReachable()))
    // The connection may just have come back.
    if (isReachable && !isRetry) return ask(question, time, true)
    if (kindOf(reason) === 'ended' || (isOffline(reason) && !isReachable)) throw reason
    logFault('the backend could not be asked', reason)
    return undefined
  }
}

function failOffline(): never {
  showToast({ title: '网络不通，尚未提交' })
  throw new Failure('refused')
}

/** `null`: the backend didn't say. Rejects like `ask`. */
export const askForSnapshot = async ({ takeSnapshot }: Check): Promise<Snapshot | null> =>
  takeSnapshot ? ((await ask(takeSnapshot)) ?? null) : []

async function snapshotOf(proof: Proof): Promise<Snapshot | null> {
  if (!proof.isProcessed) return null
  try {
    return await askForSnapshot(proof)
  } catch (reason) {
    if (isOffline(reason)) failOffline()
    throw reason
  }
}

const tell = (content: string) => showModal({ content, showCancel: false, confirmText: '知道了' })

/** `undefined`: the backend didn't say. */
async function compare(
  { isProcessed }: Proof,
  before: Snapshot,
  time?: number,
): Promise<boolean | 'offline' | undefined> {
  try {
    return await ask(async () => isProcessed?.(before), time)
  } catch (reason) {
    if (isOffline(reason)) return 'offline'
    throw reason
  }
}

/** Compares until the record is there or time is up. Time starts again when the phone is back online. */
async function search(check: Check, before: Snapshot): Promise<boolean | undefined> {
  const { searchTime = SEARCH_TIME, whereToLook = '', isQuiet } = check
  const notice = `没有收到结果，可能已经提交成功。正在自动确认，请不要重复提交。${whereToLook}`
  let isTold = !!isQuiet
  let delay = longerDelay()
  try {
    for (let beganAt = Date.now(); ;) {
      const found = await compare(check, before, PATIENT_ASK_TIME)
      const searched = Date.now() - beganAt
      if (found === true || (found !== 'offline' && searched >= searchTime)) return found
      if (!isTold && (found === 'offline' || searched >= SEARCH_TIME)) {
        isTold = true
        hideToast()
        void tell(notice)
      }
      if (found === 'offline') {
        await inSession(nextChance(delay))
        delay = longerDelay(delay)
        beganAt = Date.now()
      } else await inSession(pause(SEARCH_DELAY))
    }
  } finally {
    closeModal(notice)
  }
}

/** Has an earlier attempt without a result been processed since? */
export const hasArrivedSince = async (proof: Proof, before?: Snapshot | null): Promise<boolean> =>
  !!before && (await compare(proof, before)) === true

/**
 * Finds out about a request whose response was lost, now or when the app closed. If the app can't find out, a message tells
 * the user where to look, and `onRead` runs after they have read it.
 */
export async function findOutcome(proof: Proof, before: Snapshot | null, onRead?: () => void) {
  const found = proof.isProcessed && before ? await search(proof, before) : undefined
  if (found !== undefined) {
    onRead?.()
    return found
  }
  // The pages where the user may look have to be up to date.
  reloadAllWhenShown()
  const { isQuiet, whereToLook = '请先查看是否已有记录。' } = proof as Check
  const notice = '没有收到结果，可能已经提交成功，请不要急于重复提交。'
  if (isQuiet) showToast({ title: '没有收到结果，请稍后查看' })
  else void tell(proof.isProcessed ? notice + whereToLook : whereToLook).then(onRead)
  return undefined
}

/**
 * Resolves with the response, or with `undefined` if that was lost but the backend has processed the request. Rejects if the
 * backend refused it, or with `NoResult`; the user has been told why.
 */
export async function sendOnce<T>(post: () => Promise<T>, proof: Proof, mark?: Mark): Promise<T | undefined> {
  // Load the dialogs' chunk now: once offline, it can't be fetched.
  isScreenUsed.value = true
  if (globalThis.navigator?.onLine === false) failOffline()
  const before = await snapshotOf(proof)
  mark?.begin(before)
  try {
    const answer = await post()
    mark?.end()
    return answer
  } catch (reason) {
    if (kindOf(reason) !== 'unanswered') {
      // When a session ends, the outcome of its requests stays unknown, unless the request was refused for that very reason.
      if (kindOf(reason) !== 'ended' || reason instanceof SessionOver) mark?.end()
      throw reason
    }
  }
  // "Timeout" alone would make the user tap again.
  hideToast()
  const isProcessed = await findOutcome(proof, before, mark?.end)
  if (isProcessed) return undefined
  if (isProcessed === false) {
    const { failureText, whereToLook = '请再试一次' } = proof as Check
    showToast({ title: failureText ?? `还没有看到结果，${whereToLook}` })
  }
  throw new NoResult(before)
}
