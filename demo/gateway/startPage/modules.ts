/*
 * Defines which modules make up a school's start page and which teacher they introduce. modulesOf
 * turns the fixed lists into records with ids, teacherIdIn finds a record by such an id, and
 * modulesFor swaps in the user's consultant. The records belong to the school and not to one user,
 * so a change for one user must go into a copy.
 */
import type { HomeModuleRecord } from '../../../src/kernel_module/api/paths'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { teacher, teachersOf } from '../../school/teachers'

interface ModuleSeed {
  /**
   * The prefix matters: modulesFor treats types that begin with BizCard as the consultant's card,
   * so BizCard and BizCardRevision both match.
   */
  itemType: string
  title: string
  /** the teacher that it introduces */
  teacher?: string
}

/** The schools' start pages, from top to bottom. */
const startPages: Record<string, ModuleSeed[]> = {
  zhixing: [
    { itemType: 'BizCardRevision', title: '你的学习顾问', teacher: '苏听澜' },
    { itemType: 'ActivityBannerRevision', title: '本周活动' },
    { itemType: 'Recommend', title: '为你推荐' },
    { itemType: 'OrgIntroRevision', title: '认识我们' },
    { itemType: 'TeacherIntroRevision', title: '听老师说', teacher: '苏听澜' },
    { itemType: 'TeacherIntroRevision', title: '本月新课老师', teacher: '顾行舟' },
    { itemType: 'MatListRevision', title: '新鲜好文' },
    { itemType: 'OffcialBannerRevision', title: '校园一角' },
    { itemType: 'JobLiveListRevision', title: '名企直播间' },
    { itemType: 'JobListRevision', title: '今日内推' },
    { itemType: 'JobStoreListRevision', title: '资料下载' },
    { itemType: 'EbookListRevision', title: '一起听书' },
    { itemType: 'OrgDynamicRevision', title: '校园动态' },
  ],
  chenghu: [
    { itemType: 'BizCard', title: '我的名片', teacher: '沈怀瑾' },
    { itemType: 'OrgIntro', title: '关于书院' },
    { itemType: 'TeacherIntro', title: '主讲老师', teacher: '林叙白' },
    { itemType: 'TeacherIntro', title: '面试教练', teacher: '宋时微' },
    { itemType: 'Recommend', title: '为你推荐' },
    { itemType: 'actSkip', title: '开学第一课' },
    { itemType: 'HpOrgIntro', title: '书院的十二年' },
    { itemType: 'HpTeacherIntro', title: '名师团队' },
    { itemType: 'HpOrgHoner', title: '荣誉与见证' },
    { itemType: 'IntegralCenterRevision', title: '学币中心' },
    { itemType: 'StuWallet', title: '我的钱包' },
    { itemType: 'HpOrgContact', title: '来书院坐坐' },
    { itemType: 'OrgDynamic', title: '书院动态' },
  ],
  luxi: [
    { itemType: 'BizCardRevision', title: '你的营养顾问', teacher: '陶青禾' },
    { itemType: 'Recommend', title: '为你推荐' },
    { itemType: 'OrgIntroRevision', title: '厨房里的课堂' },
    { itemType: 'OrgDynamicRevision', title: '学院动态' },
  ],
}

/**
 * Ids follow the position, counted from 1, so moving a seed changes the ids that requests send
 * back. A school needs an entry in startPages, or calling map throws. A seed without a teacher
 * gets an empty userId.
 */
export const modulesOf = kept((org: Org): HomeModuleRecord[] =>
  startPages[org.ocode].map(({ itemType, title, teacher: name }, at) => ({
    id: id(`homeItem${org.ocode}`, at + 1),
    itemType,
    title,
    userId: name ? teacher(org, name).id : '',
  })),
)

/** The teacher that a module introduces. Requests contain the module's id as `itemId`. */
export const teacherIdIn = (org: Org, itemId: string) =>
  modulesOf(org).find(({ id }) => id === itemId)?.userId

/** Users with a consultant see that consultant's card. */
export function modulesFor(org: Org, consultantId?: string): HomeModuleRecord[] {
  // A missing consultant, or one who doesn't teach at this school, matches nobody and leaves the
  // modules as they are.
  if (!teachersOf(org).some(({ id }) => id === consultantId)) return modulesOf(org)
  // The spread makes a new record for the card, while teacher introductions keep their own userId.
  return modulesOf(org).map((module) =>
    module.itemType.startsWith('BizCard') ? { ...module, userId: consultantId } : module,
  )
}
