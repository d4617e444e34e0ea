/**
 * What is sent arrives once. A call without an answer may have worked all the same, so nobody sends again before the
 * platform has been asked.
 */
import { closeModal, hideToast, isScreenUsed, showModal, showToast } from '@/phone/screen'
import { pause } from '@/phone/timing'
import { Failure, kindOf, SessionOver } from '../failure'
import { inSession } from './session'

/** Marks by which the platform's records are told apart, such as their ids. */
export type Known = readonly string[]

export interface Asked {
  /** Asks the platform, given what was there `before`. That it can't be asked is told once, whatever the calls say. */
  hasArrived: (before: Known) => Promise<boolean>
  /** What is there before sending begins, where the same may stand there twice on purpose. */
  before?: () => Promise<Known>
  /** For as long as the app can't look either. */
  whereToLook?: string
  /** What is said where it has not arrived, in place of the plain words. */
  otherwise?: string
  /** What it says: by this another try is known. Without it, what may stand there twice is something new each time. */
  what?: () => string
  /** Nothing else that is sent from there could be taken for it. */
  isExact?: boolean
  /** Nobody waits for it. The page shows what has become of it, such as a like: while nobody knows there is nothing to say. */
  isQuiet?: boolean
  /** The page itself shows that nobody knows yet. */
  isShown?: boolean
}

/** How one finds out about something whose answer was lost: the app asks, or a sentence says where the learner can look. */
export type Arrival =
  Asked | ({ whereToLook: string; hasArrived?: undefined } & Pick<Asked, 'what' | 'isExact' | 'otherwise'>)

/** Something has arrived when the platform has one more of one's own with this content than before. */
export const oneMoreOf = (find: () => Promise<Known>) => ({
  before: find,
  hasArrived: async (before: Known) => (await find()).some((id) => !before.includes(id)),
})

interface Written {
  /** without one they are counted */
  id?: string
  content?: string
}

/** The same for texts, where the newest stand first: `load` brings them. `to` names whom one answers, where that can be chosen. */
export const oneMoreSaying = (
  text: string,
  load: () => Promise<readonly Written[] | null | undefined>,
  to = '',
) => ({
  ...oneMoreOf(async () => {
    const same = (await load())?.filter(({ content }) => content?.trim() === text.trim())
    return same?.map(({ id }, at) => id ?? String(at)) ?? []
  }),
  what: () => `${to} ${text.trim()}`,
  isExact: true,
})

/** For a like and the like: it has arrived when the platform has it otherwise than it was shown. */
export const turnedFrom = (shown: () => boolean, ask: () => Promise<boolean>) => ({
  before: async () => [String(shown())],
  hasArrived: async ([was]: Known) => String(await ask()) !== was,
  what: () => String(shown()),
  isQuiet: true,
})

/** For what is the same when it is done twice, such as a choice or a removal: it may just be sent again. */
export const repeatable = {
  hasArrived: async () => false,
  otherwise: '没有收到结果，请再试一次',
  isQuiet: true,
} satisfies Arrival

/** For a record that the gateway refuses to show before there is one. */
export const unlessRefused = <T>(answer: Promise<T>): Promise<T | null> =>
  answer.catch((reason: unknown) => {
    if (kindOf(reason) === 'refused') return null
    throw reason
  })

/** What has been tried and may still come: by what it says, what was there before its first try. */
export interface Tries {
  get: (what: string) => Known | undefined
  set: (what: string, before: Known) => unknown
  delete: (what: string) => unknown
  clear: () => void
}

/** Remembers beyond the app's end that something is on its way. */
export interface Mark {
  /** `null`: nobody could say what was there. */
  begin: (before: Known | null) => void
  end: () => void
  /** What was there before one that was on its way when the app closed. */
  earlier: () => Known | null | undefined
  tries: Tries
}

const FIRST_PAUSE = 5000
const LONGEST_PAUSE = 60_000

/** The next pause (ms) before something is tried again. */
export const longerPause = (last = FIRST_PAUSE / 2) => Math.min(2 * last, LONGEST_PAUSE)

/** The line is back, somebody looks at the app again, or time has passed; or `control` is told not to wait. */
export function nextChance(pause: number, control = new AbortController()): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => control.abort(), pause)
    const listening = { signal: control.signal }
    control.signal.addEventListener('abort', () => {
      clearTimeout(timer)
      resolve()
    })
    globalThis.addEventListener?.('online', () => control.abort(), listening)
    globalThis.document?.addEventListener(
      'visibilitychange',
      () => document.visibilityState === 'visible' && control.abort(),
      listening,
    )
  })
}

const PATIENCE = 5000
const NEXT_LOOK = 2500

/** A slow platform has it only a little later: "not there" isn't final at once, unless nobody waits for it. */
export async function comesSoon(ask: () => Promise<boolean>, { isQuiet }: Asked): Promise<boolean> {
  const end = Date.now() + (isQuiet ? 0 : PATIENCE)
  while (!(await ask())) {
    if (Date.now() >= end) return false
    await inSession(pause(NEXT_LOOK))
  }
  return true
}

const UNSURE = '没有收到结果，可能已经提交成功。网络恢复后会自动确认，请不要重复提交。'
const UNKNOWN = '没有收到结果，可能已经提交成功，请不要急于重复提交。'

const tell = (content: string) => showModal({ content, showCancel: false, confirmText: '知道了' })

/** Asks until it is known, whatever that takes: sending again could do it twice. */
async function untilKnown(
  { hasArrived, isQuiet, isShown }: Asked,
  before: Known,
  notice: string,
): Promise<boolean> {
  for (let pause = longerPause(); ; pause = longerPause(pause)) {
    try {
      return await hasArrived(before)
    } catch (reason) {
      if (['fault', 'ended'].includes(kindOf(reason))) throw reason
    }
    hideToast()
    if (pause === FIRST_PAUSE && !isQuiet && !isShown) void tell(notice)
    // The next person's messages and orders say nothing of this one's.
    await inSession(nextChance(pause))
  }
}

async function lookFor(asked: Asked, before: Known): Promise<boolean> {
  const notice = UNSURE + (asked.whereToLook ?? '')
  return comesSoon(() => untilKnown(asked, before, notice), asked).finally(() => closeModal(notice))
}

/** For what only the learner can find out about. */
const tellWhereToLook = ({ hasArrived, whereToLook = '请先查看是否已有记录。' }: Arrival) =>
  tell(hasArrived ? UNKNOWN + whereToLook : whereToLook)

/** Whether something has arrived that was on its way when the app closed; false where only the learner can look. */
export async function hasArrivedEarlier(arrival: Arrival, before: Known | null): Promise<boolean> {
  if (arrival.hasArrived && before) return lookFor(arrival, before)
  await tellWhereToLook(arrival)
  return false
}

/** Without a line nothing goes out, and that is a plain "no". */
function staysHere(): never {
  showToast({ title: '网络不通，尚未提交' })
  throw new Failure('refused')
}

/** What was there before; `null` where nobody says. Who can't ask has not sent anything yet. */
async function knownBefore(arrival: Arrival): Promise<Known | null> {
  if (!arrival.hasArrived) return null
  try {
    return (await arrival.before?.()) ?? []
  } catch (reason) {
    return kindOf(reason) === 'unanswered' ? staysHere() : null
  }
}

/** Whether an earlier try has come meanwhile. Who can't ask sends nothing again. */
async function hasComeSince(first: Known | undefined, { hasArrived }: Arrival): Promise<boolean> {
  if (!first || !hasArrived) return false
  try {
    return await hasArrived(first)
  } catch (reason) {
    if (kindOf(reason) === 'unanswered') staysHere()
    throw reason
  }
}

/** Whether one whose answer was lost has arrived. Where only the learner can look, it has failed. */
async function findOut(
  reason: unknown,
  arrival: Arrival,
  before: Known | null,
  end?: () => void,
): Promise<boolean> {
  // "Time-out" alone would send the learner to the button once more.
  hideToast()
  if (!arrival.hasArrived || !before) {
    // Calls fail, too, because the app closes: then nobody has read this.
    void tellWhereToLook(arrival).then(end)
    throw reason
  }
  const isThere = await lookFor(arrival, before)
  end?.()
  return isThere
}

/**
 * Sends, and settles when the outcome is known: with the answer, with nothing where that was lost but the platform has
 * it, or with the failure. After one that is `refused` it can be sent again.
 */
export async function deliver<T>(
  post: () => Promise<T>,
  arrival: Arrival,
  { begin, end, tries = new Map() }: Partial<Mark> = {},
): Promise<T | undefined> {
  // Once the line is gone, what tells of it could not come any more.
  isScreenUsed.value = true
  if (globalThis.navigator?.onLine === false) staysHere()
  const what = arrival.what?.() ?? (arrival.hasArrived && arrival.before ? String(Date.now()) : '')
  // Where one thing could be taken for another, only the last one is remembered.
  const forget = () => (arrival.isExact ? tries.delete(what) : tries.clear())
  const first = tries.get(what)
  if (await hasComeSince(first, arrival)) {
    forget()
    return undefined
  }
  const before = first ?? (await knownBefore(arrival))
  if (!first) forget()
  if (before) tries.set(what, before)
  begin?.(before)
  try {
    const answer = await post()
    forget()
    end?.()
    return answer
  } catch (reason) {
    if (kindOf(reason) !== 'unanswered') {
      // A session that ended says nothing of what was on its way, unless that was refused for it.
      if (kindOf(reason) === 'ended' && !(reason instanceof SessionOver)) throw reason
      // An earlier try may still come.
      if (!first) forget()
      end?.()
      throw reason
    }
    if (await findOut(reason, arrival, before, end)) {
      forget()
      return undefined
    }
    showToast({ title: arrival.otherwise ?? '网络不稳，没有提交成功，请再试一次' })
    throw new Failure('refused')
  }
}
