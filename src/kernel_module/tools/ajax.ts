/**
 * The one road to the gateway and the static host. It tells the user of every failure itself, and every call settles:
 * with the answer, with the text that was shown, or with `LoggedOut`.
 */
import {
  downloadFile,
  request,
  uploadFile,
  type DownloadAnswer,
  type HttpData,
  type HttpHeaders,
  type Progress,
  type UploadRequest,
} from '@/phone/http'
import { navigateTo } from '@/phone/pages'
import { config } from '../common/config'
import { asEnvelope, openEnvelope, statusFailure } from './answers'
import { loginPage, sentWith } from './forcedLogout'
import {
  callGateway,
  FORM,
  send,
  underOverlay,
  wantsToken,
  type CallHeader,
  type CallOptions,
  type GatewayOptions,
  type Method,
} from './gatewayCall'
import { getWapOcodeOid } from './orgInfo'
import { currentUser, ensureSession } from './session'
import { shownTransfer, type TransferWay } from './shownTransfer'

export type { CallHeader, CallOptions, GatewayOptions } from './gatewayCall'

export interface UploadOptions extends Omit<UploadRequest, 'header'> {
  fileType?: string
  header?: CallHeader
  noLoading?: boolean
}

export interface DownloadOptions extends CallOptions {
  onProgress?: (progress: Progress) => void
}

const NOT_CONFIGURED = 'config 中参数配置不全'
/** A silent host must not keep a page, or the overlay over it, for ever. */
const DOCUMENT_TIMEOUT = 60_000

/** A form call may carry its headers among its data. */
function withOwnHeader(options: GatewayOptions): GatewayOptions {
  const { header, ...data } = (options.data ?? {}) as { header?: CallHeader }
  if (typeof header !== 'object') return options
  return { ...options, data, header: { ...header, ...options.header } }
}

const gateway =
  (method: Method, isJson = false) =>
  async <T>(given: GatewayOptions): Promise<T> => {
    if (!config.base_url || !given.url) throw NOT_CONFIGURED
    const options = isJson ? given : withOwnHeader(given)
    return underOverlay(!options.noLoading, async () => {
      if (wantsToken(options)) await ensureSession()
      if (!options.noneed) await getWapOcodeOid()
      return callGateway<T>(options, method, isJson)
    })
  }

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Sends files to the gateway, which knows uploads by other headers than calls. */
async function upload<T>({ header = {}, noLoading, ...options }: UploadOptions): Promise<T> {
  if (!config.base_url) throw NOT_CONFIGURED
  const { isToken, ...own } = header
  const { token, id } = currentUser()
  const isKnown = isToken !== false && !!token
  if (isToken !== false && !token) navigateTo(loginPage)
  const file = {
    ...options,
    url: config.base_url + options.url,
    header: { ...own, ...(isKnown && { token, stuId: id }) } as HttpHeaders,
  }
  const sentIn = sentWith(isKnown ? token : undefined)

  return shownTransfer({ ...options, noLoading }, async (way) => {
    const { statusCode, data } = await send(
      `UPLOAD ${options.url}`,
      () => uploadFile({ ...file, ...way }),
      way,
    )
    if (statusCode !== 200) throw statusFailure(statusCode)
    return openEnvelope(asEnvelope(parsed(data)), { sentIn, openLogin: navigateTo }) as T
  })
}

const plainHeader = { 'content-type': FORM }

/** A document of the static host, as it stands there. */
async function getOss<T>({ url, data, noLoading, signal }: CallOptions): Promise<T> {
  const call = { url, data: data as HttpData, header: plainHeader, timeout: DOCUMENT_TIMEOUT, signal }
  return underOverlay(!noLoading, async () => {
    const answer = await send(`GET ${url}`, () => request<T>(call), { signal })
    if (answer.statusCode !== 200) throw statusFailure(answer.statusCode)
    return answer.data
  })
}

/** Brings a file to the device. */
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
