import type { App } from 'vue'
import { downOss, getAction, getOss, postAction, postJson } from '@/kernel_module/api/api'
import { askLabels } from '@/kernel_module/api/dictionary'
import { $store } from '@/kernel_module/store'
import { $ajax } from '@/kernel_module/tools/calls/ajax'
import { installFilters } from '@/kernel_module/tools/filters'
import { checkLogin } from '@/kernel_module/utils/checkLogin'
import { $mUtils } from '@/kernel_module/utils/mUtils'
import { loading, validatenull } from '@/kernel_module/utils/util'
import { getSystemInfoSync, type SystemInfo } from '@/phone/device'
import { showToast } from '@/phone/screen'
import { appInfo } from './appInfo'
import { $BASEINFO, REG_TYPE, SHARE_TYPE } from './baseInfo'
import { cdnUrl, config } from './config'
import { $goto, $mRouter } from './router'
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

/**
 * Global properties for templates. These names are fixed, so keep them even if nothing here uses them. Our own components
 * import what they need and use only `$filters` as a global.
 */
const services = {
  $store,
  $ajax,
  $postAction: postAction,
  $postJson: postJson,
  $getAction: getAction,
  $getOss: getOss,
  $downOss: downOss,
  $alert,
  $loading: loading,
  validatenull,
  $mRouter,
  $mUtils,
  $mRoutesConfig,
  $BASEINFO,
  $REG_TYPE: REG_TYPE,
  $SHARE_TYPE: SHARE_TYPE,
  $goto,
  checkLogin,
  cdnUrl,
  appInfo,
  get oname() {
    return $store.user.orgInfo.oname ?? ''
  },
  get logo() {
    return $store.user.orgLogo
  },
  /** review mode, which may change after start-up */
  get checkStatus() {
    return config.checkStatus
  },
  /** whether the screen has a notch */
  isIphoneX: () => getSystemInfoSync().hasNotch,
  staticSrc: config.staticSrc,
  h5VrdSrc: config.h5VrdSrc,
  obsStaticSrc: config.obsStaticSrc,
  ossSrc: config.ossSrc,
  ossRESSrc: config.ossRESSrc,
  base_url: config.base_url,
  wxUrl: config.wxUrl,
}

type Services = Readonly<typeof services & ReturnType<typeof headerHeight>>

declare module 'vue' {
  // eslint-disable-next-line typescript/no-empty-object-type
  interface ComponentCustomProperties extends Services {}
}

export function installServices(app: App, phone: SystemInfo): void {
  const { globalProperties } = app.config
  Object.defineProperties(globalProperties, Object.getOwnPropertyDescriptors(services))
  Object.assign(globalProperties, headerHeight(phone))
  installFilters(app, askLabels)
  // End-to-end tests open pages with it.
  Object.assign(globalThis, { $mRouter })
}
