/** What the school says of itself, and how its app is put together. */
import { gateway, paged } from '../lib/gateway'
import { commentsOf } from '../school/comments'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { productsOf } from '../school/products'
import { teachersOf } from '../school/teachers'
import { shown } from '../school/time'
import { picture } from '../static/pictures'
import { schoolsIn } from './mall/schools'

const APP_VERSION = 10064

const verdicts = ['值得推荐', '老师很用心', '内容扎实', '学服有耐心', '环境安静']

/** What people say of the school's post on its open day. */
const evaluationsOf = (org: Org) =>
  commentsOf(productsOf(org)[0]).map(({ stuPhoto, rate, createTime, content }, at) => ({
    id: id(`evaluation${org.ocode}`, at + 1),
    userPhoto: stuPhoto,
    evaluationTest: verdicts[at % verdicts.length],
    createTime: shown(createTime),
    rate,
    content,
  }))

export default gateway({
  GETAPPCHECKSTATUSVERSION: () => ({ version: APP_VERSION }),
  getAppVersion: () => ({ version: APP_VERSION, content: '', isForce: '0' }),
  getOrgInfoH5: ({ headers, school }) => school.org(headers.ocode),
  getSysOrgInfo: ({ query, org, school }) => (query.ocode ? school.org(query.ocode) : org),
  getMatNavigation: () => [
    { navigationType: 'home', navigationName: '首页' },
    { navigationType: 'course', navigationName: '课程' },
    { navigationType: 'job', navigationName: '成长' },
    { navigationType: 'learn', navigationName: '学习' },
  ],
  getAstrictModuleList: () => [
    { moduleType: 'job', moduleName: '职位', isDisabled: '0' },
    { moduleType: 'read', moduleName: '墨岚', isDisabled: '0' },
    { moduleType: 'eBook', moduleName: '悦读', isDisabled: '0' },
    { moduleType: 'live', moduleName: '直播', isDisabled: '0' },
    { moduleType: 'lib', moduleName: '文库', isDisabled: '0' },
  ],
  // One school asks for opinions without a form.
  getFormConfig: ({ org }) => (org.ocode === 'chenghu' ? {} : { feedbackFormId: id('form', 1) }),
  getWebstat: ({ org }) => ({
    logo: picture('sign', org.ocode, org.oname),
    supportName: org.supportName,
  }),
  getActiveCourse: ({ org, user }) => {
    const [teacher] = teachersOf(org)
    return {
      orgFlag: !!user.anonymous,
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
  getOrgPageDetail: ({ query, school }) =>
    paged(schoolsIn(school.orgs, query.area || query.city || query.province, query.oname.trim()), query),
  getOrgDynamicInfo: ({ org, body }) => ({ orgEvaluationPage: paged(evaluationsOf(org), body) }),
  addOrgEvaluation: () => null,
})
