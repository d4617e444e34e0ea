/** How a class came to the learner and what it lets them do. */
export interface Terms {
  isBought: boolean
  status?: 2
  hasSuit?: boolean
  isTrialClass?: 1
  /** "0" a question bank, "1" a class held by an outside service; both open on the web. */
  attrType?: '0' | '1'
  trialCount?: number
  trialsSpent?: number
}

export const terms = {
  owned: { isBought: true },
  expired: { isBought: true, status: 2 },
  expiredSuit: { isBought: true, status: 2, hasSuit: true },
  trial: { isBought: false, isTrialClass: 1, trialCount: 3, trialsSpent: 1 },
  trialSpent: { isBought: false, isTrialClass: 1, trialCount: 3, trialsSpent: 3 },
  trialNone: { isBought: false, isTrialClass: 1 },
  trialBank: { isBought: false, isTrialClass: 1, attrType: '0' },
  trialOutside: { isBought: false, isTrialClass: 1, attrType: '1' },
  questionBank: { isBought: true, attrType: '0' },
  outside: { isBought: true, attrType: '1' },
} satisfies Record<string, Terms>

export interface ClassSeed {
  name: string
  teacher: string
  terms?: keyof typeof terms
  /** Lessons in their order. "@" marks one held in a classroom, "*" one that is free to try. */
  lessons: string[]
  /** How many of them lie before today. */
  past: number
  /** When today's lesson is held. */
  today?: 'running' | 'morning' | 'evening'
}

export interface SubjectSeed {
  name: string
  examIn: number
  hasForecast?: boolean
  classes: ClassSeed[]
}

export interface PlanSeed {
  name: string
  board: string
  days: [from: number, to: number]
  teachers: string[]
  isFinished?: boolean
  /** Without these the plan class shows no more than its classes. */
  isFull?: boolean
  subjects: SubjectSeed[]
}

const nursing: ClassSeed = {
  name: '基础护理学精讲',
  teacher: '顾行舟',
  past: 4,
  today: 'running',
  lessons: [
    '*护理程序：从评估到评价',
    '医院环境与病床单位',
    '生命体征的观察与记录',
    '无菌技术操作要点',
    '静脉输液与输血',
    '给药护理：三查八对',
    '冷热疗法的适应与禁忌',
    '排泄护理常见考点',
    '临终关怀与护理文书',
    '考前串讲：一张图过全书',
  ],
}

const skills: ClassSeed = {
  name: '护理操作实训',
  teacher: '周以宁',
  past: 2,
  today: 'running',
  lessons: ['@铺床与卧位', '@穿脱隔离衣', '@心肺复苏实操', '@静脉留置针', '@综合考核'],
}

export const planSeeds: Record<string, PlanSeed[]> = {
  zhixing: [
    {
      name: '护士资格全程班（晚课）',
      board: '护士资格',
      days: [-42, 96],
      teachers: ['顾行舟', '许念安', '周以宁', '叶疏桐', '温如初', '江晚照'],
      isFull: true,
      subjects: [
        {
          name: '基础护理学',
          examIn: 96,
          hasForecast: true,
          classes: [
            nursing,
            skills,
            { name: '护考章节题库', teacher: '温如初', terms: 'questionBank', past: 0, lessons: [] },
            {
              name: '儿科护理体验课',
              teacher: '叶疏桐',
              terms: 'trial',
              past: 2,
              lessons: ['*生长发育曲线', '小儿肺炎', '新生儿黄疸'],
            },
          ],
        },
        {
          name: '内科护理学',
          examIn: 97,
          classes: [
            {
              name: '循环与呼吸系统专题',
              teacher: '许念安',
              past: 3,
              today: 'morning',
              lessons: [
                '心力衰竭：左心管肺，右心管全身',
                '心律失常的心电图速读',
                '高血压病人的一天',
                '肺炎鉴别 Q&A：100%掌握',
                '慢阻肺与氧疗',
                '支气管哮喘急性发作',
              ],
            },
            {
              name: '去年冲刺回放',
              teacher: '许念安',
              terms: 'expired',
              past: 3,
              lessons: ['消化系统串讲', '泌尿系统串讲', '血液系统串讲'],
            },
            {
              name: '中医护理（课程码）',
              teacher: '温如初',
              terms: 'expiredSuit',
              past: 2,
              lessons: ['经络与腧穴', '四时养生'],
            },
            { name: '医院合作模拟病房', teacher: '周以宁', terms: 'outside', past: 0, lessons: [] },
          ],
        },
        {
          name: '拓展与体验',
          examIn: 96,
          hasForecast: true,
          classes: [
            {
              name: '药理学试听',
              teacher: '温如初',
              terms: 'trialSpent',
              past: 1,
              lessons: ['*一张图记住抗生素', '心血管用药'],
            },
            {
              name: '心电图读图会',
              teacher: '许念安',
              terms: 'trialNone',
              past: 1,
              lessons: ['*先找 P 波', '房颤与房扑'],
            },
            { name: '真题题库体验', teacher: '温如初', terms: 'trialBank', past: 0, lessons: [] },
            { name: '虚拟病房体验', teacher: '周以宁', terms: 'trialOutside', past: 0, lessons: [] },
          ],
        },
        { name: '护理伦理与法规', examIn: 97, classes: [] },
      ],
    },
    {
      name: '急救员周末班',
      board: '护士资格',
      days: [-10, 30],
      teachers: ['周以宁'],
      subjects: [
        {
          name: '现场急救',
          examIn: 30,
          classes: [
            {
              name: '家庭急救 21 问',
              teacher: '周以宁',
              past: 1,
              today: 'evening',
              lessons: ['噎食怎么办', '烫伤与烧伤', '高热惊厥'],
            },
          ],
        },
      ],
    },
    {
      name: '护理基础入门班',
      board: '护士资格',
      days: [-200, -60],
      teachers: ['顾行舟', '江晚照'],
      isFinished: true,
      subjects: [
        {
          name: '入门',
          examIn: 0,
          classes: [
            {
              name: '护理学导论',
              teacher: '顾行舟',
              past: 3,
              lessons: ['护理的一百年', '认识医院', '我适合做护士吗'],
            },
          ],
        },
      ],
    },
    {
      name: '教师资格笔试班',
      board: '教师资格',
      days: [-180, -40],
      teachers: ['秦望舒', '梁知非'],
      isFinished: true,
      subjects: [
        {
          name: '综合素质',
          examIn: 0,
          classes: [
            {
              name: '综合素质精讲',
              teacher: '梁知非',
              past: 3,
              lessons: ['教育观与学生观', '材料作文审题', '文化常识速记'],
            },
          ],
        },
      ],
    },
  ],
  chenghu: [
    {
      name: '省考笔试协议班',
      board: '公务员',
      days: [-20, 70],
      teachers: ['沈怀瑾', '林叙白'],
      isFull: true,
      subjects: [
        {
          name: '行测',
          examIn: 70,
          hasForecast: true,
          classes: [
            {
              name: '资料分析提速',
              teacher: '沈怀瑾',
              past: 2,
              today: 'running',
              lessons: ['截位直除', '增长率比较', '基期与现期', '综合练习'],
            },
          ],
        },
        {
          name: '申论',
          examIn: 70,
          classes: [
            {
              name: '申论逐句批改',
              teacher: '林叙白',
              past: 1,
              lessons: ['概括题的三步', '对策题的落点', '大作文开头'],
            },
          ],
        },
      ],
    },
  ],
  luxi: [],
}

/** Open to everyone, one evening each. */
export const publicClassSeeds: Record<string, [name: string, teacher: string][]> = {
  zhixing: [
    ['夜班护士的三餐怎么吃', '叶疏桐'],
    ['护考报名答疑专场', '苏听澜'],
    ['五分钟读懂血常规', '许念安'],
    ['实习第一周生存指南', '顾行舟'],
    ['家里有人晕倒了怎么办', '周以宁'],
    ['错题本的正确用法', '梁知非'],
    ['药盒上的小字在说什么', '温如初'],
    ['面试自我介绍现场改稿', '秦望舒'],
    ['宝宝发烧要不要去医院', '叶疏桐'],
    ['如何给老人量血压', '许念安'],
    ['考前一周作息表', '江晚照'],
    ['护理记录怎么写不出错', '顾行舟'],
    ['教师资格证值不值得考', '秦望舒'],
    ['静脉穿刺的手感', '周以宁'],
    ['材料作文二十分钟搭框架', '梁知非'],
    ['中成药的五个误区', '温如初'],
    ['情绪低落时可以做的小事', '苏听澜'],
    ['护士转岗的六条路', '苏听澜'],
    ['心电图入门：先找 P 波', '许念安'],
    ['急诊分诊台的一小时', '周以宁'],
    ['幼儿园面试弹唱示范', '秦望舒'],
    ['孕期营养一张表', '叶疏桐'],
    ['粉笔字的起笔与收笔', '梁知非'],
    ['医院里的手语课', '江晚照'],
    ['写给明年的自己', '苏听澜'],
  ],
  chenghu: [
    ['省考职位表怎么看', '沈怀瑾'],
    ['申论小题抄材料的艺术', '林叙白'],
    ['面试当天穿什么', '宋时微'],
  ],
  luxi: [['一碗面的热量', '陶青禾']],
}
