/*
 * Describes what the school chenghu sells, as nested data: modules, templates, categories and
 * products. productsOf flattens it and adds ids, covers, teachers and sale periods. Nothing here
 * is computed, but teachers and plan classes are given by name, so these strings have to match the
 * data they refer to.
 */
import type { ModuleSeed } from './seeds'

/**
 * A product's id is made from the school's code and its name, so names must differ within the
 * school, and renaming one changes its id. The way of selling also sets the sale days, as no entry
 * has its own runs: the flash sale lasts from today to the end of the day after tomorrow, the
 * group purchase from three days ago to day 11, and single products have no period. The first
 * product names a plan class in opens instead of listing lessons.
 */
export const chenghu: ModuleSeed[] = [
  {
    name: '公务员',
    templates: [
      {
        name: '行测',
        board: '公务员',
        categories: {
          热门课程: [
            {
              name: '行测提速系统班',
              brief: '先学放弃，再学速算，稳住 70 分',
              soldAs: 'single',
              price: 1280,
              originalPrice: 1780,
              teachers: ['沈怀瑾'],
              opens: '省考笔试协议班',
            },
            {
              name: '图形推理七日通',
              brief: '七类规律，每类十题',
              soldAs: 'flash',
              price: 49,
              originalPrice: 129,
              teachers: ['沈怀瑾'],
              lessons: ['数一数：点线面', '转一转：位置', '叠一叠：黑白运算', '折一折：空间'],
            },
            {
              name: '资料分析刷题团',
              brief: '每天二十题，三人互相抽查',
              soldAs: 'group',
              price: 159,
              originalPrice: 259,
              teachers: ['沈怀瑾'],
              lessons: ['先读标题和单位', '估算到哪一位', '二十题计时'],
            },
          ],
          模考专区: [
            {
              name: '省考联考模拟六场',
              brief: '周日上午九点，全省同学一起考',
              soldAs: 'single',
              price: 69,
              originalPrice: 129,
              teachers: ['沈怀瑾'],
              lessons: ['第一场讲评', '第二场讲评', '第三场讲评'],
            },
          ],
        },
      },
      {
        name: '申论',
        board: '公务员',
        categories: {
          热门课程: [
            {
              name: '申论逐句批改班',
              brief: '每周一篇，改到能当范文',
              soldAs: 'single',
              price: 1480,
              originalPrice: 1980,
              teachers: ['林叙白'],
              lessons: ['抄材料也是本事', '一句话里只放一件事', '对策要有人做', '大作文的三段'],
            },
            {
              name: '公文写作十二讲',
              brief: '通知、讲话、简报，一讲一个模板',
              soldAs: 'distribution',
              price: 199,
              originalPrice: 299,
              teachers: ['林叙白'],
              lessons: [{ name: '通知：谁、何时、做什么', isFree: true }, '讲话稿要念得出口', '简报只报新的'],
            },
          ],
        },
      },
    ],
  },
  {
    name: '事业单位',
    templates: [
      {
        name: '面试',
        board: '事业单位',
        categories: {
          热门课程: [
            {
              name: '结构化面试集训',
              brief: '三天两夜，每天六场模拟',
              soldAs: 'offline',
              price: 2680,
              originalPrice: 3280,
              teachers: ['宋时微'],
            },
            {
              name: '一分钟审题训练',
              brief: '拿到题目先想清楚三件事',
              soldAs: 'single',
              price: 59,
              originalPrice: 99,
              teachers: ['宋时微'],
              lessons: ['题目在问谁', '矛盾在哪里', '先说结论'],
            },
          ],
        },
      },
    ],
  },
]
