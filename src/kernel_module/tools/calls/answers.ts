import { showToast } from '@/phone/screen'
import { Failure, kindOf, NoResponse, refusalText } from '../failure'
import { SessionRefused, type SentIn } from './refusedSession'

/** The body of every gateway response, except the token endpoint's. */
export interface Envelope {
  /** 1: success, -9: the login is no longer valid */
  code?: number | string
  data?: unknown
  msg?: string
  message?: string
  /** 1: return the whole body and ignore the code */
  state?: number | string
}

const SERVER_FAILURE = '服务器错误'
const UNKNOWN_FAILURE = '加载错误'

/** A proxy's error page has a body that is no record: read it as an empty envelope. */
export const asEnvelope = (body: unknown): Envelope => (typeof body === 'object' && body !== null ? body : {})

export const textOf = ({ msg, message }: Envelope): string => msg || message || ''

/** How to tell the user about a failure. By default, the toast shows the failure's own text. */
export interface FailureToast {
  toast?: string
  duration?: number
  /** Shows no toast: the caller handles the failure, or it doesn't concern the learner. */
  isSilent?: boolean
}

/** Shows a toast with the reason. Returns the failure, for the caller to throw. */
function withToast(
  failure: Failure,
  { toast = failure.message, duration, isSilent }: FailureToast = {},
): Failure {
  if (!isSilent) showToast({ title: toast, duration })
  return failure
}

export const noAnswer = (toastOptions?: FailureToast): Failure =>
  withToast(new NoResponse(SERVER_FAILURE), toastOptions)

/** For a response that has nothing but a status. */
export function statusFailure(status: number, toastOptions?: FailureToast): Failure {
  const kind = status >= 400 && status < 500 ? 'refused' : 'unanswered'
  return withToast(new Failure(kind, `${SERVER_FAILURE}:${status}`, status), toastOptions)
}

export function refusal(envelope: Envelope, toastOptions?: FailureToast): Failure {
  const text = textOf(envelope)
  // This isn't the gateway's response. Something in between sent it, such as the login page of a hotel's Wi-Fi.
  const isForeign = !text && envelope.code === undefined
  return withToast(new Failure(isForeign ? 'unanswered' : 'refused', text), {
    toast: text || UNKNOWN_FAILURE,
    ...toastOptions,
  })
}

/** Shown in place of content that couldn't be loaded. */
export interface Problem {
  text: string
  /** Retrying wouldn't help. */
  isFinal?: boolean
  /** What the request rejected with. */
  reason?: unknown
}

/** The gateway refuses with the same code when a record is gone and when it is too busy. Only the text tells which. */
const GONE = /不存在|找不到|没有找到|未找到|已(被)?(删除|下架|解散|关闭|结束)|权限/

/** Turns the reason of a rejected request into a text: network, server, or the gateway's own words. */
export function problemOf(reason: unknown): Problem {
  const text = refusalText(reason)
  if (text) return { text, isFinal: GONE.test(text), reason }
  const isNetworkFault = kindOf(reason) === 'unanswered' && !(reason instanceof Failure && reason.status)
  return { text: isNetworkFault ? '加载失败，请检查网络' : '加载失败，请稍后再试', reason }
}

/** Returns the envelope's data, or `null` if there is none: `undefined` means "no response yet" elsewhere. */
export function openEnvelope(envelope: Envelope, sentIn: SentIn, toastOptions?: FailureToast): unknown {
  const code = String(envelope.code)
  if (code === '1') return envelope.data ?? null
  const fail = () => refusal(envelope, toastOptions)
  if (code === '-9' && sentIn.token) throw new SessionRefused(sentIn, fail, textOf(envelope))
  throw fail()
}
