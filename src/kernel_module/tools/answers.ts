import { showToast } from '@/phone/screen'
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

export const SERVER_FAILURE = '服务器错误'
const UNKNOWN_FAILURE = '加载错误'

/** What the body says as far as it is a record; an error page of a proxy is none. */
export const asEnvelope = (body: unknown): Envelope => (typeof body === 'object' && body !== null ? body : {})

export const textOf = ({ msg, message }: Envelope): string => msg || message || ''

/** How the user hears of a failure. */
export interface Telling {
  duration?: number
  /** The caller deals with it, or it is of no use to the learner. */
  isSilent?: boolean
}

/** Shows why a call failed. Returned is the reason that its caller is rejected with. */
export function failure(
  reason: string,
  { toast = reason, duration, isSilent }: Telling & { toast?: string } = {},
): string {
  if (!isSilent) showToast({ title: toast, duration })
  return reason
}

export const statusFailure = (status: number, telling?: Telling): string =>
  failure(`${SERVER_FAILURE}:${status}`, telling)

export const refusal = (envelope: Envelope, telling?: Telling): string =>
  failure(textOf(envelope), { toast: textOf(envelope) || UNKNOWN_FAILURE, ...telling })

/** No answer came, or the server itself had failed. Any other reason is the gateway's own "no". */
export const isUnanswered = (reason: unknown): boolean =>
  typeof reason === 'string' && reason.startsWith(SERVER_FAILURE)

/** What stands in the place of what could not be loaded. */
export interface Problem {
  text: string
  /** Asking once more would change nothing. */
  isFinal?: boolean
}

/** The gateway refuses what is gone and what it is too busy for alike: only its words tell them apart. */
const GONE = /不存在|找不到|没有找到|未找到|已(被)?(删除|下架|解散|关闭|结束)|权限/

/** What was wrong, by the reason that a call was rejected with: the line, the server, or the thing itself. */
export function problemOf(reason: unknown): Problem {
  if (reason === SERVER_FAILURE) return { text: '加载失败，请检查网络' }
  const isRefusal = typeof reason === 'string' && reason && !reason.startsWith(SERVER_FAILURE)
  return isRefusal ? { text: reason, isFinal: GONE.test(reason) } : { text: '加载失败，请稍后再试' }
}

/** What the envelope holds for the caller. */
export function openEnvelope(envelope: Envelope, sentIn: SentIn, telling?: Telling): unknown {
  const code = String(envelope.code)
  if (code === '1') return envelope.data
  const fail = () => refusal(envelope, telling)
  if (code === '-9' && sentIn.token) throw new SessionRefused(sentIn, fail, textOf(envelope))
  throw fail()
}
