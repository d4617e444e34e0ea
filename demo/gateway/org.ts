/** Information about the school, and the configuration of its app. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { gateway, paged } from '../lib/gateway'
import { id } from '../school/ids'
import { teachersOf } from '../school/teachers'
import { picture } from '../static/pictures'
import { schoolsIn } from './mall/schools'

/**
 * Both version requests answer with this number, so they can't disagree.
 */
const APP_VERSION = 10064

export default gateway({
  GETAPPCHECKSTATUSVERSION: () => ({ version: APP_VERSION }),
  getAppVersion: () => ({ version: APP_VERSION, content: '', isForce: '0' }),
  // This one takes the school from the ocode header, while getSysOrgInfo prefers an ocode in the
  // query and falls back to the school of the call.
  getOrgInfoH5: ({ headers, school }) => school.org(headers.ocode),
  getSysOrgInfo: ({ query, org, school }) => (query.ocode ? school.org(query.ocode) : org),
  getMatNavigation: () => [
    { navigationType: 'home', navigationName: '首页' },
    { navigationType: 'course', navigationName: '课程' },
    { navigationType: 'job', navigationName: '成长' },
    { navigationType: 'learn', navigationName: '学习' },
  ],
  // Every module is listed with isDisabled off, so none of the five is locked for any school.
  getAstrictModuleList: () => [
    { moduleType: 'job', moduleName: '职位', isDisabled: flag(false) },
    { moduleType: 'read', moduleName: '墨岚', isDisabled: flag(false) },
    { moduleType: 'eBook', moduleName: '悦读', isDisabled: flag(false) },
    { moduleType: 'live', moduleName: '直播', isDisabled: flag(false) },
    { moduleType: 'lib', moduleName: '文库', isDisabled: flag(false) },
  ],
  // One school has no feedback form.
  getFormConfig: ({ org }) => (org.ocode === 'chenghu' ? {} : { feedbackFormId: id('form', 1) }),
  getWebstat: ({ org }) => ({
    logo: picture('sign', org.ocode, org.oname),
    supportName: org.supportName,
  }),
  // The contact card combines the school's first teacher with the school's own data, so it needs
  // at least one teacher. orgFlag is on only for anonymous users.
  getActiveCourse: ({ org, user }) => {
    const [teacher] = teachersOf(org)
    return {
      orgFlag: flag(!!user.anonymous),
      teacherUrl: teacher.photo,
      teacherName: teacher.name,
      position: teacher.position,
      teacherMobile: teacher.mobile,
      teacherWechatNo: teacher.wechat,
      orgUrl: org.logo,
      orgName: org.oname,
      orgMobile: org.telphone,
      orgAddress: org.address,
    }
  },
  // The narrowest region given wins: with both a city and a province, only the city is passed on.
  // The query must contain oname, even if empty, because it is trimmed without a check.
  getOrgPageDetail: ({ query, school }) =>
    paged(schoolsIn(school.orgs, query.area || query.city || query.province, query.oname.trim()), query),
})
