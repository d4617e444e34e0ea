/** A part of a form: its keys say what it shows. The last part is the submit button. */
export type PartSeed =
  | { cover: true }
  | { heading: string }
  /** articles to read first, by title. With an empty title the app uses its own heading */
  | { articles: string[]; title?: string }
  | { line: string }
  | { text: string }
  | { one: string; of: string[] }
  | { many: string; of: string[] }
  | { send: string; thenProduct?: string; thenCoupon?: string; thenArticle?: string }

export interface FormSeed {
  title: string
  /** the product that the form belongs to: learners see who has signed up */
  product?: string
  /** opened after an order or from a button, and not in the list of forms */
  isUnlisted?: boolean
  parts: PartSeed[]
}

const contact: PartSeed[] = [{ line: '怎么称呼你？' }, { line: '方便联系的时间' }]

export const feedback: FormSeed = {
  title: '意见反馈',
  isUnlisted: true,
  parts: [
    { heading: '说说你的想法' },
    { one: '想说的是哪方面？', of: ['课程内容', '直播与回放', '题库与考试', '老师与学服', 'App 使用'] },
    { text: '遇到了什么，或者希望怎么改？' },
    { send: '提交反馈' },
  ],
}

/** The forms of the first school. The others have only the shorter ones. */
export const surveys: FormSeed[] = [
  {
    title: '备考状态小调查：这个月你学得怎么样？',
    parts: [
      { cover: true },
      { heading: '三分钟，帮老师更懂你' },
      { title: '', articles: ['夜班之后怎么复习？三位学员的作息表', '错题本不是抄题本'] },
      { line: '你准备考哪个科目？' },
      { one: '每天能学多久？', of: ['不到 1 小时', '1 到 2 小时', '2 到 3 小时', '3 小时以上'] },
      {
        many: '哪些内容让你头疼？',
        of: ['基础护理学', '内科护理学', '外科护理学', '妇产科 & 儿科', '法规与伦理'],
      },
      { text: '最想让老师多讲讲什么？' },
      { send: '提交问卷' },
    ],
  },
  {
    title: '冲刺班领券：告诉我们你的考试日期',
    parts: [
      { cover: true },
      { one: '你的考试在什么时候？', of: ['一个月内', '三个月内', '半年内', '还没定'] },
      { line: '还差多少分到目标？' },
      { send: '提交并领券', thenCoupon: '冲刺班专享' },
    ],
  },
  {
    title: '你是哪一类学习者？',
    parts: [
      { cover: true },
      { one: '拿到一本新书，你先做什么？', of: ['看目录', '直接做题', '找视频', '先放一放'] },
      { one: '几点学习效率最高？', of: ['清晨', '上午', '下午', '夜里'] },
      { send: '看看老师的建议', thenArticle: '夜班之后怎么复习？三位学员的作息表' },
    ],
  },
  {
    title: '急救专题密训报名表',
    product: '急救专题密训',
    parts: [
      { cover: true },
      { heading: '小班 24 人，先到先得' },
      ...contact,
      { one: '有没有急救证？', of: ['有', '没有', '已过期'] },
      { send: '我要报名', thenProduct: '急救专题密训' },
    ],
  },
  {
    title: '装备登记：工作服尺码',
    isUnlisted: true,
    parts: [
      { one: '工作服尺码', of: ['S', 'M', 'L', 'XL', 'XXL'] },
      { line: '单位或学校' },
      { send: '提交', thenProduct: '护考全程系统班' },
    ],
  },
  ...[
    ['直播课用哪台设备听？', '你常用的设备', ['手机', '平板', '电脑', '电视']],
    ['晚课几点开始最合适？', '最合适的开课时间', ['19:00', '19:30', '20:00', '20:30']],
    ['模考安排征集', '希望多久一次模考', ['每周', '两周一次', '每月', '考前集中']],
    ['学服回访：第一周过得好吗', '第一周的节奏', ['太快', '刚好', '太慢']],
    ['讲义要不要纸质版？', '讲义的形式', ['只要电子版', '只要纸质版', '两种都要']],
    ['线下活动去哪里办', '离你近的区域', ['临溪区', '观澜区', '南桥区', '都可以']],
    ['回放看几倍速？', '常用的倍速', ['1 倍', '1.25 倍', '1.5 倍', '2 倍']],
    ['考后去向登记', '考完打算', ['马上就业', '继续进修', '休息一阵', '还在想']],
    ['一对一辅导预约意向', '想辅导的方向', ['基础', '冲刺', '心态', '择业']],
    ['助教评选', '哪位助教帮你最多', ['许助教', '江助教', '白助教']],
    ['集训班开课时间', '哪一周方便', ['第一周', '第二周', '第三周']],
    ['题库更新投票', '先更新哪一科', ['基础护理学', '内科护理学', '外科护理学']],
    ['App 使用体验', '用起来怎么样', ['很顺手', '还可以', '有点乱']],
    ['早读打卡时间', '几点开始早读', ['6:00', '6:30', '7:00', '7:30']],
    ['结业典礼节目征集', '想看什么', ['合唱', '情景剧', '优秀学员分享']],
    ['资料包选题', '下一份资料包', ['公式表', '易错点', '案例集']],
    ['推荐官招募', '想用哪种方式参加', ['写推荐语', '录短视频', '线下分享']],
    ['宿舍自习室预约', '哪个时段', ['上午', '下午', '晚上']],
    ['心理支持小组', '希望多久见一次', ['每周', '两周一次', '需要时再约']],
    ['就业意向摸底', '想去的单位', ['三甲医院', '社区医院', '体检中心', '养老机构']],
  ].map(([title, one, of]): FormSeed => ({
    title: title as string,
    parts: [{ cover: true }, { one: one as string, of: of as string[] }, { send: '提交' }],
  })),
]
