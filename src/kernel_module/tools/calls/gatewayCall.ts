import { encodeFields, request, withQuery, type HttpAnswer, type HttpHeaders } from '@/phone/http'
import { globel } from '../../api/globel'
import { appInfo } from '../../common/appInfo'
import { config } from '../../common/config'
import { addressOf, settings } from '../../common/settings'
import {
  asEnvelope,
  noAnswer,
  openEnvelope,
  refusal,
  statusFailure,
  textOf,
  type FailureToast,
} from './answers'
import { callerHeaders, FORM, TIMEOUT } from './callRules'
import { Failure } from '../failure'
import { log } from '../log'
import { sentWith, SessionRefused, type SentIn } from './refusedSession'
import { currentUser, session } from './session'
import { normalize } from './normalize'

export interface CallOptions {
  header?: HttpHeaders
  /** Sends no token: for requests before there is a session, or that must stay anonymous. */
  withoutToken?: boolean
  signal?: AbortSignal
  /** Shows no toast after a failure: the caller handles it, or nobody waits for the response. */
  isSilent?: boolean
}

export interface GatewayOptions extends CallOptions {
  /** A path at the gateway, or a full URL. */
  url: string
  data?: object
  /** Sends the request even if the organisation isn't known yet. */
  withoutOrg?: boolean
  /** in milliseconds */
  timeout?: number
}

export type Method = 'GET' | 'POST' | 'DELETE'

const JSON_BODY = 'application/json;charset=utf-8'
const LONG_TOAST = 5000

export type Overlay = 'switch_loading' | 'switch_down_loading'

/** Shows the loading overlay until the promise settles. */
export async function underOverlay<T>(work: Promise<T>, overlay: Overlay = 'switch_loading'): Promise<T> {
  session[overlay]('1')
  try {
    return await work
  } finally {
    session[overlay]('0')
  }
}

/**
 * Sends a request and logs its outcome, but never its content, which may have passwords, codes and tokens. Shows a
 * toast if there was no response, unless the caller cancelled the request.
 */
export async function send<T extends { statusCode: number; data?: unknown }>(
  name: string,
  call: () => Promise<T>,
  options: FailureToast & { signal?: AbortSignal } = {},
): Promise<T> {
  const place = name.split('?')[0]
  try {
    const answer = await call()
    const { code } = asEnvelope(answer.data)
    const isFailure = answer.statusCode !== 200 || code === 0
    log[isFailure ? 'error' : 'info'](
      `${place} → ${answer.statusCode}${code === undefined ? '' : `, code ${code}`}`,
    )
    return answer
  } catch (error) {
    if (options.signal?.aborted) throw new Failure('ended')
    const { code, name: kind } = error as { code?: unknown; name?: string }
    // Only log codes that are texts: the browser's own errors have a meaningless number there.
    log.error(`${place} → no answer, ${typeof code === 'string' ? code : kind}`)
    throw noAnswer(options)
  }
}

const webHost = addressOf(settings.webHost)

/** Only the gateway and the school's own web host may get the session's token. */
const mayHaveToken = (address: string) =>
  [config.base_url, webHost].some((host) => host && address.startsWith(`${host}/`))

function headersFor(contentType: string, token?: string, given?: HttpHeaders): HttpHeaders {
  const { orgCode: ocode, orgInfo } = appInfo
  return { 'content-type': contentType, ...given, ...callerHeaders({ ocode, oid: orgInfo.id, token }) }
}

/** Copies the fields. Lists move into the URL, one field per element, as the gateway expects. */
function withFields(url: string, data: object = {}): { url: string; data: Record<string, unknown> } {
  const lists: string[] = []
  const others: Record<string, unknown> = {}
  for (const [key, value] of Object.entries(data)) {
    if (Array.isArray(value)) lists.push(...value.map((element: unknown) => encodeFields({ [key]: element })))
    else others[key] = value
  }
  return { url: withQuery(url, lists.filter(Boolean).join('&')), data: others }
}

function readAnswer(
  { statusCode, data }: HttpAnswer,
  { url, isSilent }: GatewayOptions,
  sentIn: SentIn,
): unknown {
  const envelope = asEnvelope(data)
  const toastOptions = { duration: LONG_TOAST, isSilent }
  // These come from a proxy: the gateway didn't respond, but it may have processed the request.
  const isProxy = [502, 503, 504].includes(statusCode)
  // Callers that handle failures themselves need to tell a server error from a refusal.
  const hasReason = !!textOf(envelope) && !isProxy && !(isSilent && statusCode >= 500)
  const fail = () => (hasReason ? refusal(envelope, toastOptions) : statusFailure(statusCode, { isSilent }))
  if (statusCode === 401 && sentIn.token) throw new SessionRefused(sentIn, fail)
  if (statusCode !== 200) throw fail()
  if (url === globel.LOGIN) {
    // Refusals have status 200, too. Taken for a login, they would create a session without a token.
    if ('access_token' in envelope && envelope.access_token) return data
    throw refusal(envelope, toastOptions)
  }
  if (Number(envelope.state) === 1) return data
  return openEnvelope(envelope, sentIn, toastOptions)
}

/** Sends one request. `ajax.ts` has made sure of the session and the organisation before. */
export async function callGateway<T>(options: GatewayOptions, method: Method, isJson = false): Promise<T> {
  const { url, data, header, timeout = TIMEOUT, withoutToken, signal } = options
  const address = /^https?:\/\//i.test(url) ? url : config.base_url + url
  const token = !withoutToken && mayHaveToken(address) ? currentUser().access_token : undefined
  const sentIn = sentWith(token)
  const call = {
    ...(isJson ? { url: address, data: JSON.stringify(data) } : withFields(address, data)),
    method,
    header: headersFor(isJson ? JSON_BODY : FORM, token, header),
    timeout,
    signal,
  }
  const answer = await send(`${method} ${url}`, () => request(call), {
    signal,
    toast: '数据请求超时',
    // Read it when the request fails: it may have changed.
    get isSilent() {
      return options.isSilent
    },
  })
  return normalize(readAnswer(answer, options, sentIn)) as T
}
