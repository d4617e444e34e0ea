/*
 * Holds the seed data of a school: plan classes with their subjects, classes and lessons, and a
 * separate list of free public classes. Nothing is computed here; other code has to turn the seeds
 * into the Course, Lesson and PlanClass objects of types.ts. Two larger classes and a long series
 * of evening lessons are constants that the first plan places among its subjects. People are given
 * by name and dates as day offsets from today, so the plans keep their distance to today whenever
 * the demo runs.
 */
import { allKinds } from './resources'
import type { ClassSeed, PlanSeed, PublicClassSeed } from './seeds'

/**
 * A lesson is a bare string if it needs nothing but a name, or an object if it sets flags or
 * material. Names also steer the exams: exams.ts passes the lesson's name as the topic to
 * shortPaper, which ranks facts by how many of its neighbouring character pairs they contain.
 * 静脉输液与输血 has seven characters and so six pairs; a fact with 静脉, 输液 and 输血 in it scores at least
 * 3. Renaming a lesson can therefore change its questions.
 */
const nursing: ClassSeed = {
  name: '基础护理学精讲',
  teacher: '顾行舟',
  past: 4,
  today: 'running',
  lessons: [
    { name: '护理程序：从评估到评价', isFree: true, material: allKinds },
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

/**
 * isOffline stands on the class, not on a lesson, so it covers all five lessons together. No other
 * class in these seeds sets it.
 */
const skills: ClassSeed = {
  name: '护理操作实训',
  teacher: '周以宁',
  isOffline: true,
  past: 2,
  today: 'running',
  lessons: ['铺床与卧位', '穿脱隔离衣', '心肺复苏实操', '静脉留置针', '综合考核'],
}

/** Every second evening since the plan class began, to get more homework than fits on one page. */
const reading: ClassSeed = {
  name: '每晚一考点',
  teacher: '温如初',
  past: 32,
  // prettier-ignore
  lessons: [
    '体温单怎么画', '脉搏短绌的测量', '血压计袖带的学问', '五种热型', '呼吸的六种异常', '吸氧浓度的换算', '吸痰的时间与负压', '氧气瓶的四防',
    '口腔护理溶液', '压力性损伤的分期', '卧位与疾病', '轴线翻身', '隔离的种类', '消毒与灭菌', '无菌包的有效期', '手卫生的五个时刻',
    '鼻饲的十个数字', '灌肠液的温度与量', '导尿管的插入长度', '尿量与尿色', '青霉素皮试', '破伤风脱敏注射', '滴速的计算', '输液反应与处理',
    '输血的三查八对', '成分血的保存', '标本采集的顺序', '洗胃液的选择', '心肺复苏的数字', { name: '意识障碍的分级', isWithoutVideo: true }, '临终病人的五个阶段', '医嘱的种类',
    '护理记录单', '交班报告的顺序',
  ],
}

/**
 * Days count from today, so the first plan began 66 days ago and ends in 96. examIn uses the same
 * scale and falls on the plan's last day or one day later; in a finished plan all these numbers
 * are negative. isFull decides whether examsOf creates tests for a plan, and just the first one
 * has it. Head teachers are not repeated in teachers. Classes with a question bank or an outside
 * service as terms have no lessons, and one subject has no classes, so code that walks the tree
 * must accept empty lists.
 */
export const plans: PlanSeed[] = [
  {
    name: '护士资格全程班（晚课）',
    board: '护士资格',
    days: [-66, 96],
    teachers: ['顾行舟', '许念安', '周以宁', '叶疏桐', '温如初'],
    headTeacher: '苏听澜',
    // prettier-ignore
    members: [
      '林知夏', '沈泽川', '何青', '林小满', '祝余', '方知有', '闻人雪', '乔麦', '白术', '夏至', '安禾', '杜若', '陆迟',
      '温酒', '苏木', '江篱', '许愿', '宁晚', '木棉', '秋白', '夏小凉', '南星', '半夏', '青黛', '霍连翘', '顾小北',
    ],
    isFull: true,
    subjects: [
      {
        name: '基础护理学',
        examIn: 96,
        hasForecast: true,
        classes: [
          nursing,
          skills,
          { name: '护考章节题库', teacher: '温如初', terms: 'questionBank' },
          {
            name: '儿科护理体验课',
            teacher: '叶疏桐',
            terms: 'trial',
            past: 2,
            lessons: [{ name: '生长发育曲线', isFree: true }, '小儿肺炎', '新生儿黄疸'],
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
              { name: '肺炎鉴别 Q&A：100%掌握', isAtVendor: true },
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
          { name: '医院合作模拟病房', teacher: '周以宁', terms: 'outside' },
          reading,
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
            lessons: [{ name: '一张图记住抗生素', isFree: true }, '心血管用药'],
          },
          {
            name: '心电图读图会',
            teacher: '许念安',
            terms: 'trialNone',
            past: 1,
            lessons: [{ name: '先找 P 波', isFree: true }, '房颤与房扑'],
          },
          { name: '真题题库体验', teacher: '温如初', terms: 'trialBank' },
          { name: '虚拟病房体验', teacher: '周以宁', terms: 'trialOutside' },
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
    headTeacher: '苏听澜',
    // prettier-ignore
    members: [
      '林知夏', '沈泽川', '祝余', '乔麦', '陆迟', '苏木', '秋白', '南星', '顾小北', '石磊', '程一诺', '孟春迟', '宋清如',
      '贺兰舟', '柳听雨', '纪明朗', '唐小棠', '霍连翘', '许愿', '安禾',
    ],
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
    teachers: ['顾行舟'],
    headTeacher: '江晚照',
    members: ['林知夏', '沈泽川', '林小满', '夏至', '安禾', '杜若', '许愿', '木棉', '夏小凉'],
    isFinished: true,
    subjects: [
      {
        name: '入门',
        examIn: -60,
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
    headTeacher: '江晚照',
    members: ['林知夏', '叶知秋', '程一诺', '柳听雨', '唐小棠', '纪明朗', '宋清如'],
    isFinished: true,
    subjects: [
      {
        name: '综合素质',
        examIn: -40,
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
]

/**
 * Shared by six entries below, so that a single spelling puts them in the same section.
 */
const TEACHING = '教育教学'

/**
 * A seed has just a name, a teacher and perhaps a section. These classes belong to no plan, which
 * a Course shows by an empty planId. Both head teachers appear here, although they teach no class
 * in the plans.
 */
export const publicClasses: PublicClassSeed[] = [
  { name: '夜班护士的三餐怎么吃', teacher: '叶疏桐' },
  { name: '护考报名答疑专场', teacher: '苏听澜' },
  { name: '五分钟读懂血常规', teacher: '许念安' },
  { name: '实习第一周生存指南', teacher: '顾行舟' },
  { name: '家里有人晕倒了怎么办', teacher: '周以宁' },
  { name: '错题本的正确用法', teacher: '梁知非', module: TEACHING },
  { name: '药盒上的小字在说什么', teacher: '温如初' },
  { name: '面试自我介绍现场改稿', teacher: '秦望舒', module: TEACHING },
  { name: '宝宝发烧要不要去医院', teacher: '叶疏桐' },
  { name: '如何给老人量血压', teacher: '许念安' },
  { name: '考前一周作息表', teacher: '江晚照' },
  { name: '护理记录怎么写不出错', teacher: '顾行舟' },
  { name: '教师资格证值不值得考', teacher: '秦望舒', module: TEACHING },
  { name: '静脉穿刺的手感', teacher: '周以宁' },
  { name: '材料作文二十分钟搭框架', teacher: '梁知非', module: TEACHING },
  { name: '中成药的五个误区', teacher: '温如初' },
  { name: '情绪低落时可以做的小事', teacher: '苏听澜' },
  { name: '护士转岗的六条路', teacher: '苏听澜' },
  { name: '心电图入门：先找 P 波', teacher: '许念安' },
  { name: '急诊分诊台的一小时', teacher: '周以宁' },
  { name: '幼儿园面试弹唱示范', teacher: '秦望舒', module: TEACHING },
  { name: '孕期营养一张表', teacher: '叶疏桐' },
  { name: '粉笔字的起笔与收笔', teacher: '梁知非', module: TEACHING },
  { name: '医院里的手语课', teacher: '江晚照' },
  { name: '写给明年的自己', teacher: '苏听澜' },
]
