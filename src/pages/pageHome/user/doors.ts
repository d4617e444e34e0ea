/*
 * Connects option keys of a personal menu with the page and the icon that belong to them. It is
 * plain data without logic: a key is looked up directly, and one that isn't listed gives
 * undefined. The value type says so, which makes callers handle an option without a door before
 * they read its page or icon.
 */
import type { Component } from 'vue'
import type { RouteKey } from '@/kernel_module/common/routes'
import IconAbout from '~icons/ri/information-fill'
import IconAchievement from '~icons/ri/medal-fill'
import IconCode from '~icons/ri/key-2-fill'
import IconContact from '~icons/ri/customer-service-2-fill'
import IconCoupon from '~icons/ri/coupon-3-fill'
import IconForms from '~icons/ri/survey-fill'
import IconOrders from '~icons/ri/file-list-3-fill'
import IconSuggestions from '~icons/ri/feedback-fill'
import IconWallet from '~icons/ri/wallet-3-fill'

interface Door {
  /**
   * A key of the routes, not a path, so the type check rejects a page that the routes don't know.
   */
  page: RouteKey
  icon: Component
}

/** Where the options of a brand's personal menu lead. */
export const doors: Record<string, Door | undefined> = {
  lessionsCodeActivation: { page: 'COURSECODE', icon: IconCode },
  myOrder: { page: 'MYORDER', icon: IconOrders },
  questionnaire: { page: 'FORMLIST', icon: IconForms },
  suggestions: { page: 'FORMDETAILS', icon: IconSuggestions },
  aboutus: { page: 'ABOUTUS', icon: IconAbout },
  contact: { page: 'CONTACTUS', icon: IconContact },
  coupon: { page: 'DISCOUNTCOUPON', icon: IconCoupon },
  myAchievement: { page: 'ACHIEVEMENT', icon: IconAchievement },
  myWallet: { page: 'STSTEMWALLET', icon: IconWallet },
}
