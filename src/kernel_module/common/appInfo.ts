import { reactive } from 'vue'
import { brand } from '@brand/brand'
import { addressOf, settings } from './settings'

/** The organisation's record as the gateway returns it. Every request sends its id. */
export interface OrgInfo {
  id?: string
  oid?: string
  oname?: string
  orgName?: string
  shortName?: string
  logo?: string
}

const { staticCode } = brand

/** The brand record. `orgCode` and `orgInfo` are those of the current organisation. */
export const appInfo = reactive({
  ...brand,
  orgCode: brand.defaultCode,
  orgInfo: {} as OrgInfo,
  /** "android" or "ios", once the phone's data have loaded */
  platform: '',
  guideList: [1, 2, 3].map((number) => ({
    src: `/static/imgs/guide/${staticCode}/image_guide_${number}.jpg`,
  })),
  logo: `/static/imgs/logo/${staticCode}/ic_logo.png`,
  loginLogo: `/static/imgs/logo/${staticCode}/vrdLogo.png`,
  loginBg: `/static/imgs/login/${staticCode}/bg_login.png`,
  appId: settings.wechatAppId,
  vrdAppId: settings.miniProgramAppId || settings.wechatAppId,
  officialAccountUrl: addressOf(settings.officialArticle),
  homeTabs: settings.homeTabs ? (settings.homeTabs.split(',') as typeof brand.homeTabs) : brand.homeTabs,
})

/** Clears the record, because its id would not match the new code. */
export function setOrgCode(code: string) {
  if (code === appInfo.orgCode) return
  appInfo.orgCode = code
  appInfo.orgInfo = {}
}

/** Returns to the build's own organisation, for example after a logout. */
export function resetOrg() {
  appInfo.orgCode = appInfo.defaultCode
  appInfo.orgInfo = {}
}
