/*
 * Passes the school's names, tabs and menu to `customerBrand`, which takes the remaining fields
 * from the platform's brand and the picture folder from `defaultCode`.
 */
import { customerBrand, schoolTabs } from '../brand'

export const brand = customerBrand({
  appName: 'Corvin教育',
  defaultCode: 'corvin',
  orgName: 'Corvin教育',
  homeTabs: schoolTabs,
  userMenu: [
    [
      { type: 'lessionsCodeActivation', name: '课程码激活', isHiddenInReview: true },
      { type: 'coupon', name: '优惠券', isHiddenInReview: true },
      { type: 'myAchievement', name: '我的成就', isHiddenInReview: true },
      { type: 'myOrder', name: '我的订单', isHiddenInReview: true },
      { type: 'myWallet', name: '我的钱包', isHiddenInReview: true },
      { type: 'aboutus', name: '关于我们和帮助' },
    ],
  ],
})
