/** Global properties for templates. Scripts import the same things directly. */
import type { App } from 'vue'
import { downOss, getAction, getOss, postAction, postJson } from '@/kernel_module/api/api'
import { askLabels } from '@/kernel_module/api/dictionary'
import { $store } from '@/kernel_module/store'
import { $ajax } from '@/kernel_module/tools/calls/ajax'
import { installFilters } from '@/kernel_module/tools/filters'
import { $goto, cdnUrl } from '@/kernel_module/tools/pages/page'
import { $mUtils } from '@/kernel_module/utils/mUtils'
import { validatenull } from '@/kernel_module/utils/util'
import type { SystemInfo } from '@/phone/device'
import { showToast } from '@/phone/screen'
import { appInfo } from './appInfo'
import { $BASEINFO, REG_TYPE, SHARE_TYPE } from './baseInfo'
import { config } from './config'
import { $mRouter } from './router'
import { $mRoutesConfig } from './routes'

const $alert = (title: string): void => {
  if (title) showToast({ title })
}

/** Same as `--header-height` in the style tokens. */
const HEADER = 44

export const headerHeight = ({ windowHeight, windowWidth, platform, statusBarHeight }: SystemInfo) => ({
  windowHeight,
  windowWidth,
  platform,
  StatusBar: statusBarHeight,
  CustomBar: statusBarHeight + HEADER,
})

const services = {
  $store,
  $ajax,
  $postAction: postAction,
  $postJson: postJson,
  $getAction: getAction,
  $getOss: getOss,
  $downOss: downOss,
  $alert,
  validatenull,
  $mRouter,
  $mUtils,
  $mRoutesConfig,
  $BASEINFO,
  $REG_TYPE: REG_TYPE,
  $SHARE_TYPE: SHARE_TYPE,
  $goto,
  cdnUrl,
  appInfo,
  staticSrc: config.staticSrc,
  h5VrdSrc: config.h5VrdSrc,
  obsStaticSrc: config.obsStaticSrc,
  ossSrc: config.ossSrc,
  ossRESSrc: config.ossRESSrc,
  base_url: config.base_url,
  wxUrl: config.wxUrl,
}

interface Services extends Readonly<typeof services & ReturnType<typeof headerHeight>> {
  /** review mode, which may change after start-up */
  readonly checkStatus: boolean
}

declare module 'vue' {
  // eslint-disable-next-line typescript/no-empty-object-type
  interface ComponentCustomProperties extends Services {}
}

export function installServices(app: App, phone: SystemInfo): void {
  Object.assign(app.config.globalProperties, services, headerHeight(phone))
  Object.defineProperty(app.config.globalProperties, 'checkStatus', { get: () => config.checkStatus })
  installFilters(app, askLabels)
  // For code outside of pages, such as push notifications and players.
  Object.assign(globalThis, { $mRouter })
}
