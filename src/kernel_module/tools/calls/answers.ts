import { showToast } from '@/phone/screen'
import { Failure, kindOf, NoResponse, refusalText } from '../failure'
import { SessionRefused, type SentIn } from './refusedSession'

/** The body of every answer of the gateway but the token endpoint's. */
export interface Envelope {
  /** 1 is success, -9 says that the login is no longer valid. */
  code?: number | string
  data?: unknown
  msg?: string
  message?: string
  /** 1: the whole body is for the caller, whatever the code says. */
  state?: number
}

const SERVER_FAILURE = '服务器错误'
const UNKNOWN_FAILURE = '加载错误'

/** What the body says as far as it is a record; an error page of a proxy is none. */
export const asEnvelope = (body: unknown): Envelope => (typeof body === 'object' && body !== null ? body : {})

export const textOf = ({ msg, message }: Envelope): string => msg || message || ''

/** How the user hears of a failure: by its own words, unless there are others. */
export interface Telling {
  toast?: string
  duration?: number
  /** The caller deals with it, or it is of no use to the learner. */
  isSilent?: boolean
}

let runningChecks = 0

/** While the app checks on its own whether something has arrived, failed requests show no toast. */
export async function withoutToasts<T>(check: () => Promise<T>): Promise<T> {
  runningChecks += 1
  try {
    return await check()
  } finally {
    runningChecks -= 1
  }
}

/** Shows why a call failed, and hands it back for the caller to be rejected with. */
function told(failure: Failure, { toast = failure.message, duration, isSilent }: Telling = {}): Failure {
  if (!isSilent && !runningChecks) showToast({ title: toast, duration })
  return failure
}

export const noAnswer = (telling?: Telling): Failure => told(new NoResponse(SERVER_FAILURE), telling)

/** An answer that is only a status. */
export function statusFailure(status: number, telling?: Telling): Failure {
  const kind = status >= 400 && status < 500 ? 'refused' : 'unanswered'
  return told(new Failure(kind, `${SERVER_FAILURE}:${status}`, status), telling)
}

export function refusal(envelope: Envelope, telling?: Telling): Failure {
  const text = textOf(envelope)
  // Something between the phone and the gateway has answered, such as the login page of a hotel's network.
  const isForeign = !text && envelope.code === undefined
  return told(new Failure(isForeign ? 'unanswered' : 'refused', text), {
    toast: text || UNKNOWN_FAILURE,
    ...telling,
  })
}

/** What stands in the place of what could not be loaded. */
export interface Problem {
  text: string
  /** Asking once more would change nothing. */
  isFinal?: boolean
  /** What the request was rejected with. */
  reason?: unknown
}

/** The gateway refuses what is gone and what it is too busy for alike: only its words tell them apart. */
const GONE = /不存在|找不到|没有找到|未找到|已(被)?(删除|下架|解散|关闭|结束)|权限/

/** What was wrong, by the reason that a call was rejected with: the line, the server, or the thing itself. */
export function problemOf(reason: unknown): Problem {
  const text = refusalText(reason)
  if (text) return { text, isFinal: GONE.test(text), reason }
  const isNetworkFault = kindOf(reason) === 'unanswered' && !(reason instanceof Failure && reason.status)
  return { text: isNetworkFault ? '加载失败，请检查网络' : '加载失败，请稍后再试', reason }
}

/** What the envelope holds for the caller. Without data it is `null`, too: `undefined` stands for no answer at all. */
export function openEnvelope(envelope: Envelope, sentIn: SentIn, telling?: Telling): unknown {
  const code = String(envelope.code)
  if (code === '1') return envelope.data ?? null
  const fail = () => refusal(envelope, telling)
  if (code === '-9' && sentIn.token) throw new SessionRefused(sentIn, fail, textOf(envelope))
  throw fail()
}
