/*
 * Defines a school's brand on top of the platform's.
 */
import { customerBrand, schoolTabs } from '../brand'

/**
 * `BRAND` selects this brand by its folder, `kestrel`, while the pictures' folder follows
 * `defaultCode`, `obr`.
 */
export const brand = customerBrand({
  appName: 'Oberin',
  defaultCode: 'obr',
  orgName: 'Oberin',
  homeTabs: schoolTabs,
  userMenu: [
    [
      { type: 'lessionsCodeActivation', name: '课程码激活', isHiddenInReview: true },
      { type: 'coupon', name: '优惠券' },
      { type: 'myAchievement', name: '我的成就' },
      { type: 'myOrder', name: '我的订单' },
      { type: 'myWallet', name: '我的钱包' },
      { type: 'aboutus', name: '关于我们和帮助' },
    ],
  ],
})
