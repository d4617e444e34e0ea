/** Dictionaries: the label of each code. */
export const dicts: Record<string, Record<string, string>> = {
  examType: {
    1: '课前预习',
    2: '随堂练习',
    3: '课后作业',
    4: '阶段测验',
    5: '模拟考试',
    6: '历年真题',
  },
  experYear: { 1: '不限', 2: '应届生', 3: '1年以内', 4: '1-3年', 5: '3-5年', 6: '5-10年', 7: '10年以上' },
  education: { 1: '不限', 2: '高中及以下', 3: '中专', 4: '大专', 5: '本科', 6: '硕士', 7: '博士' },
  salary: { 1: '3K以下', 2: '3-5K', 3: '5-8K', 4: '8-12K', 5: '12-20K', 6: '20K以上', 7: '面议' },
  workStatus: { 1: '在校', 2: '待业', 3: '在职', 4: '自由职业' },
  tagType: { 1: '医护', 2: '康养与健康', 3: '教育', 4: '托育' },
  /** The steps of a job application. */
  stationProgress: {
    3045: '报名成功',
    3046: '测评中',
    3047: '内推中',
    3048: '面试成功',
    3049: '再接再厉',
    3050: '报到入职',
  },
  pointKind: { 1: '每日', 2: '分享', recommend: '推荐', lessons: '评课' },
  integralGood: { 7001: '课程与服务', 7002: '实物', 7003: '会员' },
  sex: { 1: '男', 2: '女' },
}
