/** The tabs that a brand's home page can have. */
export type TabKey = 'home' | 'course' | 'job' | 'learn' | 'user'

/** What a menu entry can open: see `src/components/doors`. */
export type DoorKey =
  | 'lessionsCodeActivation'
  | 'myOrder'
  | 'protection'
  | 'questionnaire'
  | 'suggestions'
  | 'newFeedback'
  | 'aboutus'
  | 'contact'
  | 'helpCenter'
  | 'teacherInfo'
  | 'coupon'
  | 'myWallet'
  | 'cardHolder'
  | 'myAddress'
  | 'distributionCenter'
  | 'pointCenter'
  | 'vipCenter'
  | 'punch'
  | 'myAchievement'
  | 'estimate'
  | 'checkScore'
  | 'jobRecommend'

/** A menu entry of the personal tab. `type` says what it opens. */
export interface MenuOption {
  type: DoorKey
  name: string
  /** Hidden on iPhones while the store reviews the app. */
  isHiddenInReview?: boolean
}

/** A brand's names, organisation and look. */
export interface Brand {
  /** True for a school's own app. */
  isCustomize: boolean
  /** The app's name on its about page. */
  appName: string
  /** The school's code at the gateway. Empty in the platform's own build. */
  defaultCode: string
  /** The school's name in the agreement texts. */
  orgName?: string
  /** The folder with the brand's logo and other pictures on the static host. It's named after the school's code. */
  staticCode: string
  /** Style class of the page headers. */
  headerClass: string
  /** Nothing reads this field and the next four: all colours come from `accent`. */
  themeColorClass: string
  themeBgClass: string
  registBtn: string
  loginBtnThemme: string
  selectedColor: string
  /** Nothing reads this: what is for sale depends on the gateway. */
  openPay: boolean
  /** Home tabs, from left to right. */
  homeTabs: readonly TabKey[]
  /** The personal tab's menu: a card for each list. */
  userMenu: readonly (readonly MenuOption[])[]
  /** The school's colour, from which the app's accent colours are made. */
  accent: string
}

export interface Environment {
  /**
   * The release's number. Raise it for every release. While it is higher than the version that the gateway names, the app
   * is in review mode.
   */
  curVersion: number
  /** The version that users see in the stores and on the about page. */
  versionName: string
  /** The school's Apple team id (ten letters and digits), which signs the iOS app. */
  appleTeam?: string
  /** The app's folder on the static host. */
  staticFolder: string
  /** The app's name under its icon. */
  displayName: string
}

/** The platform's own brand. The others override some of its fields. */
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

/** The tabs of schools that also have a start page and jobs. */
export const schoolTabs: readonly TabKey[] = ['home', 'course', 'job', 'learn', 'user']

/** The brand of one school. */
export const customerBrand = (
  customer: Partial<Brand> & Required<Pick<Brand, 'appName' | 'defaultCode' | 'orgName'>>,
): Brand => ({ ...platformBrand, isCustomize: true, staticCode: customer.defaultCode, ...customer })
