import { reactive } from 'vue'
import { environment } from '@brand/environment'
import { addressOf, settings } from './settings'

const ossRESSrc = addressOf(settings.staticHost)
const base_url = addressOf(settings.gateway)

/** By default, the live socket of "gateway.host" is at "ws.host". */
const socketHost = addressOf(settings.socketHost) || base_url.replace('http', 'ws').replace('gateway', 'ws')

/** Addresses and keys of the build, and its review mode. */
export const config = reactive({
  curVersion: environment.curVersion,
  /** the gateway's version, once it has responded */
  systemVersion: undefined as number | undefined,
  /** review mode: hides what an app store's reviewer must not see */
  checkStatus: false,
  QQMAPKEY: settings.mapKey,
  mapService: addressOf(settings.mapService),
  base_url,
  staticSrc: ossRESSrc && ossRESSrc + environment.staticFolder,
  obsStaticSrc: addressOf(settings.bucket),
  ossSrc: ossRESSrc + '/',
  md5Key: settings.chatSalt,
  vendorLiveSite: addressOf(settings.vendorLiveSite),
  vendorLiveKey: settings.vendorLiveKey,
  ossRESSrc,
  wxUrl: addressOf(settings.wechatSite),
  saServerUrl: addressOf(settings.trackingCollector),
  wssUrl: socketHost + '/b/socket/wxSocketServer',
  imUrl: addressOf(settings.messagingService).replace(/^http/, 'ws'),
  imAppId: Number(settings.messagingAppId) || 0,
  h5VrdSrc: addressOf(settings.h5Site),
  dynamicId: settings.dynamicId,
  /** "client:secret" for the token endpoint */
  clientCredential: settings.clientCredential,
  /** Other sites that may get the learner's token. A host without a scheme means https. */
  trustedHosts: settings.trustedHosts
    .split(',')
    .flatMap((host) => host.trim() || [])
    .map((host) => (host.includes('://') ? host : `https://${host}`)),
})

/** The address of a static picture, or an empty text in a build without a static host. */
export const cdnUrl = (path: string): string => (config.staticSrc ? config.staticSrc + path : '')
