import { customerBrand, schoolTabs } from '../brand'

export const brand = customerBrand({
  // This school's app has the platform's name. Only the agreement texts name the school.
  appName: 'Vardel',
  defaultCode: 'lmtedu',
  orgName: 'Lumet教育',
  homeTabs: schoolTabs,
  userMenu: [
    [
      { type: 'lessionsCodeActivation', name: '课程码激活', isHiddenInReview: true },
      { type: 'questionnaire', name: '问卷调查' },
      { type: 'suggestions', name: '意见反馈' },
      { type: 'contact', name: '联系我们' },
    ],
  ],
})
