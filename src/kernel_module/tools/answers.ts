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

/** Shows why a call failed. Returned is the reason that its caller is rejected with. */
export function failure(
  reason: string,
  { toast = reason, duration }: { toast?: string; duration?: number } = {},
): string {
  showToast({ title: toast, duration })
  return reason
}

export const statusFailure = (status: number): string => failure(`${SERVER_FAILURE}:${status}`)

export const refusal = (envelope: Envelope, duration?: number): string =>
  failure(textOf(envelope), { toast: textOf(envelope) || UNKNOWN_FAILURE, duration })

/** What the envelope holds for the caller. */
export function openEnvelope(envelope: Envelope, sentIn: SentIn, duration?: number): unknown {
  const code = String(envelope.code)
  if (code === '1') return envelope.data
  const fail = () => refusal(envelope, duration)
  if (code === '-9' && sentIn.token) throw new SessionRefused(sentIn, fail, textOf(envelope))
  throw fail()
}
