import axios, { isCancel, type AxiosProgressEvent, type AxiosRequestConfig } from 'axios'
import { asText, type HttpAnswer, type HttpHeaders } from './httpCall'

export interface Progress {
  /** 0 to 100; stays 0 until the end if the total is unknown */
  progress: number
  loaded: number
  total: number
}

/** A transfer may take any time, but is aborted after this long (ms) without progress. */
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
    // The client may report the last steps late, when the caller is already at the next file.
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
  /** the file's local URL (blob:, file:, capacitor:) */
  filePath?: string
  /** several files, or files in memory */
  files?: { name?: string; uri?: string; file?: Blob }[]
  name?: string
  formData?: Record<string, unknown>
  header?: HttpHeaders
}

async function blobAt(path: string): Promise<Blob> {
  return (await fetch(path)).blob()
}

/** Pictures and recordings in memory have no name. The backend needs an extension, so derive it from the type. */
function nameOf(blob: Blob, path: string): string {
  if (blob instanceof File) return blob.name
  const name = path.split('/').pop() || 'file'
  const ending = blob.type === 'audio/mpeg' ? 'mp3' : /^\w+\/(\w+)/.exec(blob.type)?.[1]
  return name.includes('.') || !ending ? name : `${name}.${ending}`
}

/** Uploads files as a multipart form. */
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
  /** valid until the app closes; `saveFile` stores the file permanently */
  tempFilePath: string
  statusCode: number
}

export async function downloadFile(options: DownloadRequest): Promise<DownloadAnswer> {
  const { url, header: headers } = options
  const load = (way?: AxiosRequestConfig) =>
    transfer<Blob>({ url, headers, responseType: 'blob', ...way }, 'onDownloadProgress', options)
  const answer = await load().catch((error) => {
    if (isCancel(error)) throw error
    // Some storages allow CORS only for requests with an `Origin`. <img> and <audio> send none, so the browser's cache
    // may have a copy that scripts can't read. Without its own `User-Agent`, the client needs no preflight request.
    const plain = { ...headers, 'User-Agent': false }
    return load({ adapter: 'fetch', fetchOptions: { cache: 'reload' }, headers: plain })
  })
  const tempFilePath = answer.statusCode === 200 ? URL.createObjectURL(answer.data) : ''
  return { tempFilePath, statusCode: answer.statusCode }
}
