import axios, { type AxiosProgressEvent, type AxiosRequestConfig } from 'axios'
import { asText, type HttpAnswer, type HttpHeaders } from './httpCall'

export interface Progress {
  /** 0 to 100; the total may be unknown, then it stays 0 until the end */
  progress: number
  loaded: number
  total: number
}

/** A transfer takes as long as it takes, but not without moving. */
const LONGEST_PAUSE = 60_000

async function send<T>(config: AxiosRequestConfig): Promise<HttpAnswer<T>> {
  const answer = await axios.request<T>({ ...config, validateStatus: () => true })
  return { statusCode: answer.status, data: answer.data, header: answer.headers as HttpHeaders }
}

interface Transfer {
  signal?: AbortSignal
  onProgress?: (progress: Progress) => void
}

async function transfer<T>(
  config: AxiosRequestConfig,
  direction: 'onUploadProgress' | 'onDownloadProgress',
  { signal, onProgress }: Transfer,
): Promise<HttpAnswer<T>> {
  const control = new AbortController()
  const end = () => control.abort()
  if (signal?.aborted) end()
  signal?.addEventListener('abort', end)
  let pause = setTimeout(end, LONGEST_PAUSE)
  let last: Progress = { loaded: 0, total: 0, progress: 0 }
  let isOver = false
  const report = ({ loaded, total = 0 }: AxiosProgressEvent) => {
    // The client tells of the last steps late, when the caller may already be at the next file.
    if (isOver) return
    clearTimeout(pause)
    pause = setTimeout(end, LONGEST_PAUSE)
    last = { loaded, total, progress: total ? Math.round((loaded / total) * 100) : 0 }
    onProgress?.(last)
  }
  try {
    const answer = await send<T>({ ...config, signal: control.signal, [direction]: report })
    onProgress?.({ ...last, loaded: last.total || last.loaded, progress: 100 })
    return answer
  } finally {
    isOver = true
    clearTimeout(pause)
    signal?.removeEventListener('abort', end)
  }
}

export interface UploadRequest extends Transfer {
  url: string
  /** a local address (blob:, file:, capacitor:) of the file to send */
  filePath?: string
  /** files in memory; the first form of a picked file */
  files?: { name?: string; uri?: string; file?: Blob }[]
  name?: string
  formData?: Record<string, unknown>
  header?: HttpHeaders
}

async function blobAt(path: string): Promise<Blob> {
  return (await fetch(path)).blob()
}

/** Pictures and recordings in memory have no name; the type gives them the ending that the platform reads. */
function nameOf(blob: Blob, path: string): string {
  if (blob instanceof File) return blob.name
  const name = path.split('/').pop() || 'file'
  const [, ending] = /^\w+\/(\w+)/.exec(blob.type) ?? []
  return name.includes('.') || !ending ? name : `${name}.${ending}`
}

/** Sends files as a multipart form. */
export async function uploadFile(options: UploadRequest): Promise<HttpAnswer> {
  const form = new FormData()
  for (const [key, value] of Object.entries(options.formData ?? {})) form.append(key, asText(value))
  const files = options.files ?? [{ uri: options.filePath, name: options.name }]
  for (const { file, uri = '', name } of files) {
    const blob = file ?? (await blobAt(uri))
    form.append(name ?? options.name ?? 'file', blob, nameOf(blob, uri))
  }
  const { url, header: headers } = options
  return transfer({ url, method: 'POST', data: form, headers }, 'onUploadProgress', options)
}

export interface DownloadRequest extends Transfer {
  url: string
  header?: HttpHeaders
}

export interface DownloadAnswer {
  /** lives until the app closes; `saveFile` of the file functions keeps it for good */
  tempFilePath: string
  statusCode: number
}

export async function downloadFile(options: DownloadRequest): Promise<DownloadAnswer> {
  const { url, header: headers } = options
  const answer = await transfer<Blob>({ url, headers, responseType: 'blob' }, 'onDownloadProgress', options)
  const tempFilePath = answer.statusCode === 200 ? URL.createObjectURL(answer.data) : ''
  return { tempFilePath, statusCode: answer.statusCode }
}
