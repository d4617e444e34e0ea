/*
 * Seeds for one organisation's classes. `studyOf` reads both exports by name, looks up the people
 * by theirs and works out the dates.
 */
import type { PlanSeed, PublicClassSeed } from './seeds'

/**
 * With `past: 2` and a lesson today, the four lessons fall on days -4, -2, 0 and 2. With `past: 1`
 * and none today, the three fall on -1, 1 and 3.
 */
export const plans: PlanSeed[] = [
  {
    name: '省考笔试协议班',
    board: '公务员',
    days: [-20, 70],
    teachers: ['沈怀瑾', '林叙白'],
    headTeacher: '宋时微',
    members: ['林知夏', '韩山青', '罗一凡', '谢朝云', '邹知行', '高远', '梅若初', '任平生', '尹月白'],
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
]

/**
 * Order matters: the first is running now, the next two follow on the evenings of days 1 and 2.
 */
export const publicClasses: PublicClassSeed[] = [
  { name: '省考职位表怎么看', teacher: '沈怀瑾' },
  { name: '申论小题抄材料的艺术', teacher: '林叙白' },
  { name: '面试当天穿什么', teacher: '宋时微' },
]
