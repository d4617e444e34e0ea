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
  /** By default, the browser never answers from its cache: the response must be the current state. */
  cache?: RequestCache
}

/** Encodes fields for a query string or a form body. Undefined values are left out. */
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

/** Resolves for every HTTP status, and rejects only when there is no response. */
async function send<T>(url: string, { timeout = 0, signal, ...call }: RequestInit & { timeout?: number }) {
  const control = new AbortController()
  const cancel = () => control.abort(signal?.reason)
  if (signal?.aborted) cancel()
  signal?.addEventListener('abort', cancel)
  const giveUp = () => control.abort(new DOMException('The request timed out', 'TimeoutError'))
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
  const { method = 'GET', data, header = {}, timeout = 0, signal, cache = 'no-store' } = options
  const body = typeof data === 'object' ? encodeFields(data) : data
  const isGet = method === 'GET'
  const url = isGet ? withQuery(options.url, body ?? '') : options.url
  const call = { method, body: isGet ? undefined : body, headers: header, timeout, signal, cache }
  const ask = () => send<T>(url, call)
  const early = takeEarly(method, url, header.Authorization) as Promise<HttpAnswer<T>> | undefined
  // An early request that timed out has had its full time. After any other failure, try again.
  const again = (error: Error) => (error.name === 'TimeoutError' ? Promise.reject(error) : ask())
  return early?.catch(again) ?? ask()
}

// Uploads and downloads report their progress, which needs another client. It loads with the first one.
const transfers = () => import('./transfer')

export const uploadFile = async (file: UploadRequest): Promise<HttpAnswer> =>
  (await transfers()).uploadFile(file)

export const downloadFile = async (file: DownloadRequest): Promise<DownloadAnswer> =>
  (await transfers()).downloadFile(file)
