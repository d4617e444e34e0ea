import { $mRoutesConfig, type PageKey } from '@/kernel_module/common/routes'

/** Titles of the pages that are named here and there but have no file of their own. */
const titles: Partial<Record<PageKey, string>> = {
  DETAILSEACH: '搜索',
  ShopDetails: '课程详情',
  PUZZLEPIECEDETAIL: '拼团详情',
  SALEDETAIL: '限时抢购',
  productDetails: '线下活动',
  FRIENDSHELP: '好友助力',
  DISTRIBUTION: '分销推广',
  ANSWERING: '答疑区',
  TESTTREE: '考点树',
  PRACTICEDETAIL: '每日一练',
  PRACTICEINWEEKMONTH: '定期测试',
  PLANCLASSESREPORT: '学习报告',
  INTERVIEWLIST: '智能面试',
  UNFINISH: '任务中心',
  TESTFORECAST: '预测分',
  CLASSCHAT: '聊天',
  HOMEWORKS: '作业',
  EXAM: '答题',
  LEARNREPORT: '学习报告',
  ACTIVITY_ALI: '课堂',
  ACTIVITY_PLV_APP: '课堂',
  COURSEOPENCLASS: '课程列表',
  COURSECODE: '课程码激活',
  MYORDER: '我的订单',
  FORMLIST: '问卷调查',
  FORMDETAILS: '意见反馈',
  ABOUTUS: '关于我们',
  EDITAVATAR: '个人资料',
}

const byPath = new Map(Object.entries(titles).map(([key, title]) => [$mRoutesConfig[key as PageKey], title]))

/** Pages that come with a title of their own (a class's name, say) show that. */
export function titleOf(path: string, { title }: Record<string, string>): string {
  if (!title) return byPath.get(path) ?? '找不到页面'
  try {
    return decodeURIComponent(title)
  } catch {
    return title
  }
}
