import { encodeFields, request, withQuery, type HttpAnswer, type HttpHeaders } from '@/phone/http'
import { globel } from '../../api/globel'
import { appInfo } from '../../common/appInfo'
import { config } from '../../common/config'
import { addressOf, settings } from '../../common/settings'
import { asEnvelope, noAnswer, openEnvelope, refusal, statusFailure, textOf, type Telling } from './answers'
import { callerHeaders, FORM, TIMEOUT } from './callRules'
import { Failure } from '../failure'
import { log } from '../log'
import { sentWith, SessionRefused, type SentIn } from './refusedSession'
import { currentUser, session } from './session'
import { withoutNulls } from './withoutNulls'

export interface CallOptions {
  header?: HttpHeaders
  /** Keeps the session's token back: for calls that are made before there is one, or must not say who asks. */
  withoutToken?: boolean
  signal?: AbortSignal
  /** A failure shows nothing: the caller deals with it, or nobody waits for the answer. */
  isSilent?: boolean
}

export interface GatewayOptions extends CallOptions {
  /** A path of the gateway, or a full address. */
  url: string
  data?: object
  /** Goes out even though the organisation is not known yet. */
  withoutOrg?: boolean
}

export type Method = 'GET' | 'POST' | 'DELETE'

const JSON_BODY = 'application/json;charset=utf-8'
const LONG_TOAST = 5000

export type Overlay = 'switch_loading' | 'switch_down_loading'

/** Shows that something is being waited for. Each work leaves the overlay once, whatever becomes of it. */
export async function underOverlay<T>(work: Promise<T>, overlay: Overlay = 'switch_loading'): Promise<T> {
  session[overlay]('1')
  try {
    return await work
  } finally {
    session[overlay]('0')
  }
}

/**
 * Sends, notes how it went, and tells the user when no answer came. A call that its caller cancelled ends without a
 * word. Of what is sent and answered nothing is noted: passwords, codes and tokens go both ways.
 */
export async function send<T extends { statusCode: number; data?: unknown }>(
  name: string,
  call: () => Promise<T>,
  { signal, toast, isSilent }: Telling & { signal?: AbortSignal } = {},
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
    if (signal?.aborted) throw new Failure('ended')
    const { code, name: kind } = error as { code?: unknown; name?: string }
    // The browser's own errors have a number there that tells nobody anything.
    log.error(`${place} → no answer, ${typeof code === 'string' ? code : kind}`)
    throw noAnswer({ toast, isSilent })
  }
}

const webHost = addressOf(settings.webHost)

/** The session's token is for the gateway and the platform's own web host. */
const mayHaveToken = (address: string) =>
  [config.base_url, webHost].some((host) => host && address.startsWith(`${host}/`))

function headersFor(contentType: string, token?: string, given?: HttpHeaders): HttpHeaders {
  const { orgCode: ocode, orgInfo } = appInfo
  return { 'content-type': contentType, ...given, ...callerHeaders({ ocode, oid: orgInfo.id, token }) }
}

/** Lists travel in the address, a field for each element. The caller's own record is left as it is. */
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
  const telling = { duration: LONG_TOAST, isSilent }
  // A proxy says in its own words that the gateway has not answered: it may have done it all the same.
  const isProxy = [502, 503, 504].includes(statusCode)
  // Whoever deals with a failure wants to know a broken server from a "no".
  const hasReason = !!textOf(envelope) && !isProxy && !(isSilent && statusCode >= 500)
  const fail = () => (hasReason ? refusal(envelope, telling) : statusFailure(statusCode, { isSilent }))
  if (statusCode === 401 && sentIn.token) throw new SessionRefused(sentIn, fail)
  if (statusCode !== 200) throw fail()
  if (url === globel.LOGIN) {
    // Refusals come with status 200, too; taken for a login they would sign in somebody without a token.
    if ('access_token' in envelope && envelope.access_token) return data
    throw refusal(envelope, telling)
  }
  if (envelope.state === 1) return data
  return openEnvelope(envelope, sentIn, telling)
}

/** One call of the gateway as things stand now. `ajax` sees to session, organisation and overlay before it. */
export async function callGateway<T>(options: GatewayOptions, method: Method, isJson = false): Promise<T> {
  const { url, data, header, withoutToken, signal, isSilent } = options
  const address = /^https?:\/\//i.test(url) ? url : config.base_url + url
  const token = !withoutToken && mayHaveToken(address) ? currentUser().access_token : undefined
  const sentIn = sentWith(token)
  const call = {
    ...(isJson ? { url: address, data: JSON.stringify(data) } : withFields(address, data)),
    method,
    header: headersFor(isJson ? JSON_BODY : FORM, token, header),
    timeout: TIMEOUT,
    signal,
  }
  const answer = await send(`${method} ${url}`, () => request(call), {
    signal,
    toast: '数据请求超时',
    isSilent,
  })
  return withoutNulls(readAnswer(answer, options, sentIn)) as T
}
