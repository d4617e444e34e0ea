import { reactive } from 'vue'
import { brand } from '@brand/brand'
import { addressOf, settings } from './settings'

/** The organisation's record, as the gateway answers it. Its id goes out with every call. */
export interface OrgInfo {
  id?: string
  oid?: string
  oname?: string
  orgName?: string
  shortName?: string
  logo?: string
}

const { staticCode } = brand

/** The brand record. `orgCode` and `orgInfo` name the organisation that the app works for just now. */
export const appInfo = reactive({
  ...brand,
  orgCode: brand.defaultCode,
  orgInfo: {} as OrgInfo,
  /** "android" or "ios", once the phone has told. */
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

/** The record of another organisation would send that one's id along with the new code. */
export function setOrgCode(code: string) {
  if (code === appInfo.orgCode) return
  appInfo.orgCode = code
  appInfo.orgInfo = {}
}

/** Back to the build's own organisation, as after a logout. */
export function resetOrg() {
  appInfo.orgCode = appInfo.defaultCode
  appInfo.orgInfo = {}
}
