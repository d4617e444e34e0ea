import type { Component } from 'vue'
import { getAction } from '@/kernel_module/api/api'
import { globel } from '@/kernel_module/api/globel'
import { $goto } from '@/kernel_module/common/router'
import type { RouteKey } from '@/kernel_module/common/routes'
import { $store } from '@/kernel_module/store'
import { refreshMembership } from '@/kernel_module/store/membership'
import { lookUp } from '@/kernel_module/tools/pages/lookUp'
import { useLoads } from '@/kernel_module/tools/pages/page'
import type { DoorKey } from '../../../brands/brand'
import IconAbout from '~icons/ri/information-fill'
import IconAchievement from '~icons/ri/medal-fill'
import IconAddress from '~icons/ri/map-pin-2-fill'
import IconCards from '~icons/ri/contacts-book-2-fill'
import IconCode from '~icons/ri/key-2-fill'
import IconContact from '~icons/ri/customer-service-2-fill'
import IconCoupon from '~icons/ri/coupon-3-fill'
import IconEstimate from '~icons/ri/bar-chart-2-fill'
import IconFeedback from '~icons/ri/chat-smile-2-fill'
import IconForms from '~icons/ri/survey-fill'
import IconHelp from '~icons/ri/question-fill'
import IconJobs from '~icons/ri/briefcase-4-fill'
import IconMember from '~icons/ri/vip-crown-2-fill'
import IconMessages from '~icons/ri/message-3-fill'
import IconOrders from '~icons/ri/file-list-3-fill'
import IconPoints from '~icons/ri/copper-coin-fill'
import IconPrivacy from '~icons/ri/shield-user-fill'
import IconPunch from '~icons/ri/calendar-check-fill'
import IconScore from '~icons/ri/search-eye-fill'
import IconSharing from '~icons/ri/share-forward-fill'
import IconSuggestions from '~icons/ri/feedback-fill'
import IconWallet from '~icons/ri/wallet-3-fill'
import { signedIn } from '@/kernel_module/utils/signedIn'
import { isYes } from '@/kernel_module/utils/util'
import { within } from '@/phone/timing'

interface Door {
  icon: Component
  /** a page, or a function that opens it */
  page: RouteKey | (() => void)
}

/** in milliseconds */
const PATIENCE = 3000

/**
 * The phone may not know about a new membership, so ask before offering one. Without a response, open the card: it asks
 * again, while the offer would sell a second membership.
 */
async function openMembership() {
  if (isYes($store.user.memberInfo.state)) return $goto('MEMBERCARD')
  const answer = within(PATIENCE, refreshMembership())
  const page = await lookUp(answer.then((isMember) => (isMember === false ? 'MEMBEROPEN' : 'MEMBERCARD')))
  if (page) $goto(page)
}

/** Where the entries of the personal menus lead. A brand's menu refers to them by key. */
export const doors: Record<DoorKey, Door> = {
  lessionsCodeActivation: { icon: IconCode, page: 'COURSECODE' },
  myOrder: { icon: IconOrders, page: 'MYORDER' },
  protection: { icon: IconPrivacy, page: 'privacyGuide' },
  questionnaire: { icon: IconForms, page: 'FORMLIST' },
  suggestions: { icon: IconSuggestions, page: 'FORMDETAILS' },
  newFeedback: { icon: IconFeedback, page: 'FEEDBACK' },
  aboutus: { icon: IconAbout, page: 'ABOUTUS' },
  contact: { icon: IconContact, page: 'CONTACTUS' },
  helpCenter: { icon: IconHelp, page: 'HELPCENTRE' },
  teacherInfo: { icon: IconMessages, page: 'MESSAGE' },
  coupon: { icon: IconCoupon, page: 'DISCOUNTCOUPON' },
  myWallet: { icon: IconWallet, page: 'STSTEMWALLET' },
  cardHolder: { icon: IconCards, page: 'VISITINGCARD' },
  myAddress: { icon: IconAddress, page: () => $goto('SHOPADDRESS', { isSkip: 0 }) },
  distributionCenter: { icon: IconSharing, page: 'DISTRIBUTIONLIST' },
  pointCenter: { icon: IconPoints, page: 'INTEGRALCENTER' },
  vipCenter: { icon: IconMember, page: signedIn(openMembership) },
  punch: { icon: IconPunch, page: 'PUNCHLIST' },
  myAchievement: { icon: IconAchievement, page: 'ACHIEVEMENT' },
  estimate: { icon: IconEstimate, page: 'ANSWERLIST' },
  checkScore: { icon: IconScore, page: 'FINDLIST' },
  jobRecommend: { icon: IconJobs, page: 'JOBRECOMMENDMORE' },
}

/**
 * Opens menu entries from a page. Feedback opens the school's form, or a plain page if the school has none. Without an
 * id, the form's page looks it up: a visitor may sign in to another school on the way there.
 */
export function useDoors() {
  let feedbackForm: string | undefined
  useLoads(async () => {
    feedbackForm = (await getAction(globel.getFormConfig, {}, { isSilent: true }))?.feedbackFormId ?? ''
  })

  function openFeedback() {
    const id = $store.user.hasLogin ? feedbackForm : undefined
    if (id === '') $goto('FEEDBACK')
    else $goto('FORMDETAILS', { id, isUser: 1 })
  }

  return function open(key: DoorKey): void {
    const { page } = doors[key]
    if (key === 'suggestions') openFeedback()
    else if (typeof page === 'function') page()
    else $goto(page)
  }
}
