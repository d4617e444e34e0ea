/*
 * Fills in the shared customer brand with its own names, default code and user menu, whose five
 * entries form a single group.
 */
import { customerBrand, schoolTabs } from '../brand'

export const brand = customerBrand({
  appName: 'Tollan',
  defaultCode: 'tln',
  orgName: 'Tollan',
  homeTabs: schoolTabs,
  userMenu: [
    [
      { type: 'lessionsCodeActivation', name: '课程码激活', isHiddenInReview: true },
      { type: 'questionnaire', name: '问卷调查' },
      { type: 'suggestions', name: '意见反馈' },
      { type: 'contact', name: '联系我们' },
      { type: 'aboutus', name: '关于我们和帮助' },
    ],
  ],
})
