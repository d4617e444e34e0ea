/** Home tabs a build can place. */
export type TabKey = 'home' | 'course' | 'job' | 'learn' | 'user'

/** A door of the personal tab: `type` says where it leads. */
export interface MenuOption {
  type: string
  name: string
  /** Left out while a store reviews the app on an iPhone. */
  isHiddenInReview?: boolean
}

/** What a build shows of its school: names, organisation, look. */
export interface Brand {
  /** True when the build belongs to one organisation. */
  isCustomize: boolean
  /** The app's name on its about page. */
  appName: string
  /** Code of the organisation that the build belongs to; empty in the platform's own build. */
  defaultCode: string
  /** The customer's name, as the agreement texts write it. */
  orgName?: string
  /** Folder of the brand's pictures on the static host, its logo among them: the organisation's code. */
  staticCode: string
  /** Style classes of page headers, of text and grounds in the brand's colour, and of the login page's buttons. */
  headerClass: string
  themeColorClass: string
  themeBgClass: string
  registBtn: string
  loginBtnThemme: string
  selectedColor: string
  openPay: boolean
  /** Home tabs, from left to right. */
  homeTabs: readonly TabKey[]
  /** The personal tab's menu, a list a card. */
  userMenu: readonly (readonly MenuOption[])[]
  /** The school's colour; the app's accent comes from it. */
  accent: string
}

export interface Environment {
  /**
   * The release's number, higher than that of the one before. While it is greater than the version that the gateway
   * names, the app is in review mode.
   */
  curVersion: number
  /** The release as people name it, in the shops and on the about page. */
  versionName: string
  /** The school's team at Apple, ten letters and digits, which signs its iOS app. */
  appleTeam?: string
  /** The app's folder on the static host. */
  staticFolder: string
  /** The app's name under its icon. */
  displayName: string
}

/** The platform's own brand, and what every other build changes little of. */
export const platformBrand: Brand = {
  isCustomize: false,
  appName: 'Vardel',
  defaultCode: '',
  staticCode: 'vrd',
  headerClass: 'base-bg-blue',
  themeColorClass: 'theme-color-vrd',
  themeBgClass: 'theme-bg-vrd',
  registBtn: 'registbtn-color-vrd',
  loginBtnThemme: 'login-btn-color-vrd',
  selectedColor: '#86c0f0',
  openPay: false,
  homeTabs: ['course', 'learn', 'user'],
  userMenu: [
    [
      { type: 'lessionsCodeActivation', name: '课程码激活' },
      { type: 'myOrder', name: '我的订单' },
      { type: 'questionnaire', name: '问卷调查' },
    ],
    [
      { type: 'suggestions', name: '意见反馈' },
      { type: 'aboutus', name: '关于我们' },
    ],
  ],
  accent: '#0081ff',
}

/** A school with a start page and a careers corner of its own. Its tabs carry the names that the school gave them. */
export const schoolTabs: readonly TabKey[] = ['home', 'course', 'job', 'learn', 'user']

/** The brand of a build that belongs to one organisation. */
export const customerBrand = (
  customer: Partial<Brand> & Required<Pick<Brand, 'appName' | 'defaultCode' | 'orgName'>>,
): Brand => ({ ...platformBrand, isCustomize: true, staticCode: customer.defaultCode, ...customer })
