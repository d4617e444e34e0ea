/*
 * Finds the heading for a page path. The titles are written down by route key and turned once, on
 * loading, into a map by path, which titleOf consults when the page's parameters bring no title. A
 * path that isn't in the map gets a general "not found" heading, which the test also uses to
 * recognise paths without a title.
 */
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
  FEEDBACK: '意见反馈',
  SHOPADDRESS: '收货地址',
  DISCOUNTCOUPON: '优惠券',
  POSTCOMENT: '评价',
  STSTEMWALLET: '我的钱包',
  DISTRIBUTIONLIST: '分享课程',
  ORGLIST: '机构列表',
  INTEGRALCENTER: '学币中心',
  TASKLIST: '任务列表',
  INTEGRALSTORE: '学币商城',
  COMMODITYDETAILS: '商品详情',
  MEMBERCARD: '会员卡',
  MEMBEROPEN: '开通会员',
  ANSWERLIST: '在线估分',
  FINDLIST: '成绩查询',
  HELPCENTRE: '帮助中心',
  MESSAGE: '消息',
  PUNCHLIST: '打卡',
  PUNCHDETAIL: '打卡',
  ACHIEVEMENT: '我的成就',
  officialWebsite: '机构官网',
  DYNAMICDETSIL: '动态',
  EXPECT: '求职期望',
  APPLIED: '已申请',
  JOBDETAIL: '职位详情',
  JOBRECOMMENDMORE: '职位推荐',
  JOB_RECRUITREADDETAIL: '文章',
  LIVEROOMDETAIL: '直播间',
  JOBINFORMATIONSEARCH: '文档搜索',
  JOBINFORMATIONDETAILS: '文档',
  BOOKDETAIL: '图书',
  BOOKRACK: '我的书架',
  HISTORY: '历史记录',
  MEMBERSERVE: '我的会员',
  CLOUMNDETAIL: '专栏',
  CLOUMNSEARCH: '搜索',
}

/**
 * If two keys lead to the same path, the later title wins.
 */
const byPath = new Map(Object.entries(titles).map(([key, title]) => [$mRoutesConfig[key as PageKey], title]))

/** Pages that come with a title of their own (a class's name, say) show that. */
export function titleOf(path: string, { title }: Record<string, string>): string {
  // An empty title counts as none.
  if (!title) return byPath.get(path) ?? '找不到页面'
  try {
    // Throws on a stray percent sign, as in "100%", and such a title is then shown as it came.
    return decodeURIComponent(title)
  } catch {
    return title
  }
}
