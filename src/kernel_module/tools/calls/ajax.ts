/**
 * All requests to the gateway and the static host. Each one settles: with the response, or with a `Failure` after a
 * toast has told the user. Callers need no toasts of their own.
 */
import {
  downloadFile,
  request,
  uploadFile,
  type DownloadAnswer,
  type Progress,
  type UploadRequest,
} from '@/phone/http'
import { navigateTo } from '@/phone/pages'
import { config } from '../../common/config'
import { asEnvelope, openEnvelope, statusFailure } from './answers'
import { FORM } from './callRules'
import { ensureSession } from './ensureSession'
import { Failure } from '../failure'
import { callGateway, send, type GatewayOptions, type Method } from './gatewayCall'
import { getWapOcodeOid } from './orgInfo'
import { retryAfterLogin, loginPage, sentWith, SessionRefused } from './refusedSession'
import { currentUser } from './session'
import { shownTransfer, type TransferWay } from './shownTransfer'
import { normalize } from './normalize'

export interface UploadOptions extends UploadRequest {
  fileType?: string
  /** Shows no progress. */
  isQuiet?: boolean
}

export interface DownloadOptions {
  url: string
  isQuiet?: boolean
  signal?: AbortSignal
  onProgress?: (progress: Progress) => void
}

interface DocumentOptions {
  url: string
  signal?: AbortSignal
  /** Shows no toast after a failure: the caller handles it. */
  isSilent?: boolean
}

const notConfigured = () => new Failure('refused', 'config 中参数配置不全')
/** in milliseconds; otherwise, an unresponsive host would block a page, or the overlay over it, forever */
const DOCUMENT_TIMEOUT = 60_000
/** in milliseconds */
const REACHED_WITHIN = 5000

let isChecking = false

/**
 * Failures of the gateway requests that `check` starts show no toast: the app asks on its own, not for the user. This
 * ends at the first `await` in `check`, because the user may start requests meanwhile.
 */
export function askSilently<T>(check: () => Promise<T>): Promise<T> {
  isChecking = true
  try {
    return check()
  } finally {
    isChecking = false
  }
}

/**
 * Whether the gateway responds at all. Without CORS headers, as many proxies send their errors, a response looks like a
 * lost connection to the app.
 */
export const isGatewayReachable = (): Promise<boolean> =>
  fetch(config.base_url, {
    method: 'HEAD',
    mode: 'no-cors',
    cache: 'no-store',
    signal: AbortSignal.timeout(REACHED_WITHIN),
  }).then(
    () => true,
    () => false,
  )

const gateway =
  (method: Method, isJson = false) =>
  async <T>(given: GatewayOptions): Promise<T> => {
    const options = { ...given, isSilent: given.isSilent || isChecking }
    if (!config.base_url || !options.url) throw notConfigured()
    return retryAfterLogin(async () => {
      if (!options.withoutToken) await ensureSession()
      if (!options.withoutOrg) await getWapOcodeOid(options.isSilent)
      return callGateway<T>(options, method, isJson)
    })
  }

async function uploadOnce<T>({ isQuiet, ...options }: UploadOptions): Promise<T> {
  const { token, id } = currentUser()
  if (!token) navigateTo(loginPage)
  const header = { ...options.header, ...(token && { token, stuId: id ?? '' }) }
  const file = { ...options, url: config.base_url + options.url, header }
  const sentIn = sentWith(token)

  return shownTransfer({ ...options, isQuiet }, async (way) => {
    const { statusCode, data } = await send(
      `UPLOAD ${options.url}`,
      () => uploadFile({ ...file, ...way }),
      way,
    )
    const fail = () => statusFailure(statusCode)
    if (statusCode === 401 && token) throw new SessionRefused(sentIn, fail)
    if (statusCode !== 200) throw fail()
    return openEnvelope(asEnvelope(data), sentIn) as T
  })
}

/** Sends files to the gateway, which expects the session in other headers than for requests. */
async function upload<T>(options: UploadOptions): Promise<T> {
  if (!config.base_url) throw notConfigured()
  return retryAfterLogin(() => uploadOnce(options))
}

/** Loads a document from the static host, or from the browser's cache. */
async function getOss<T>({ url, ...options }: DocumentOptions): Promise<T> {
  const { signal, isSilent } = options
  const header = { 'content-type': FORM }
  const call = { url, header, timeout: DOCUMENT_TIMEOUT, signal, cache: 'default' } as const
  const { statusCode, data } = await send(`GET ${url}`, () => request<T>(call), options)
  if (statusCode !== 200) throw statusFailure(statusCode, { isSilent })
  return normalize(data)
}

/** Downloads a file to the device. */
async function downOss({ url, ...options }: DownloadOptions): Promise<DownloadAnswer> {
  const bring = async (way: TransferWay) => {
    const file = await send(`DOWNLOAD ${url}`, () => downloadFile({ url, ...way }), way)
    if (file.statusCode !== 200) throw statusFailure(file.statusCode)
    return file
  }
  return shownTransfer(options, bring, 'switch_down_loading')
}

export const $ajax = {
  get: gateway('GET'),
  post: gateway('POST'),
  delete: gateway('DELETE'),
  postJson: gateway('POST', true),
  upload,
  getOss,
  downOss,
}
