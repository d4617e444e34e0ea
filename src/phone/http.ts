import { takeEarly } from './early'
import { asText, type HttpAnswer, type HttpHeaders } from './httpCall'
import type { DownloadAnswer, DownloadRequest, UploadRequest } from './transfer'

export type { HttpAnswer, HttpHeaders } from './httpCall'
export type { DownloadAnswer, DownloadRequest, Progress, UploadRequest } from './transfer'

export type HttpData = Record<string, unknown> | string | undefined

export interface HttpRequest {
  url: string
  method?: string
  data?: HttpData
  header?: HttpHeaders
  timeout?: number
  signal?: AbortSignal
}

/** Fields as the query and form bodies carry them; a field without a value is not sent. */
export function encodeFields(data: Record<string, unknown>): string {
  return Object.entries(data)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(asText(value))}`)
    .join('&')
}

export function withQuery(url: string, fields: string): string {
  if (!fields) return url
  return url + (url.includes('?') ? '&' : '?') + fields
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Every HTTP status is an answer; only no answer at all rejects. */
async function send<T>(url: string, { timeout = 0, signal, ...call }: RequestInit & { timeout?: number }) {
  const control = new AbortController()
  const cancel = () => control.abort(signal?.reason)
  if (signal?.aborted) cancel()
  signal?.addEventListener('abort', cancel)
  const giveUp = () => control.abort(new DOMException('No answer in time', 'TimeoutError'))
  const timer = timeout ? setTimeout(giveUp, timeout) : undefined
  try {
    const answer = await fetch(url, { ...call, signal: control.signal })
    const data = parse(await answer.text()) as T
    return { statusCode: answer.status, data, header: Object.fromEntries(answer.headers) }
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', cancel)
  }
}

export function request<T = unknown>(options: HttpRequest): Promise<HttpAnswer<T>> {
  const { method = 'GET', data, header = {}, timeout = 0, signal } = options
  const body = typeof data === 'object' ? encodeFields(data) : data
  const isGet = method === 'GET'
  const url = isGet ? withQuery(options.url, body ?? '') : options.url
  const call = { method, body: isGet ? undefined : body, headers: header, timeout, signal }
  const ask = () => send<T>(url, call)
  const early = takeEarly(method, url, header.Authorization) as Promise<HttpAnswer<T>> | undefined
  // One that ran out of time has had its time; any other failure may have been of that moment.
  const again = (error: Error) => (error.name === 'TimeoutError' ? Promise.reject(error) : ask())
  return early?.catch(again) ?? ask()
}

// Files come and go through a client that tells how far they are; it is loaded with the first of them.
const transfers = () => import('./transfer')

export const uploadFile = async (file: UploadRequest): Promise<HttpAnswer> =>
  (await transfers()).uploadFile(file)

export const downloadFile = async (file: DownloadRequest): Promise<DownloadAnswer> =>
  (await transfers()).downloadFile(file)
