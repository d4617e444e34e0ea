/*
 * Describes the courses around teaching, grouped into templates and categories. Unlike the lists
 * of chenghu and luxi, this one has no module level: catalogues places it as a whole under a
 * module of the school zhixing. From there productsOf makes a product of each entry, looks up its
 * teachers by name and derives the sale period from the way it is sold.
 */
import type { TemplateSeed } from './seeds'

/**
 * One constant keeps the templates in the same field of study. The first template's name has the
 * same text but is a separate value: it goes into each product's template and cover, while this
 * one goes into board.
 */
const BOARD = '教师资格'

/**
 * Products get their ids from their names, which therefore must also differ from those in the
 * school's other lists. The way of selling decides what a price of 0 means: the bargain can't be
 * ordered directly, as refusalOf in purchases turns it down, while the single course gets a normal
 * order with an amount of 0. The offline event is nine days from today, 09:00 to 17:00, and is
 * refused once it has ended. Lessons are plain names, or objects where isFree is set.
 */
export const teaching: TemplateSeed[] = [
  {
    name: '教师资格',
    board: BOARD,
    categories: {
      系统精讲: [
        {
          name: '教资笔试全科班',
          brief: '综合素质、教育知识、学科三科同步推进',
          soldAs: 'single',
          price: 980,
          originalPrice: 1380,
          teachers: ['秦望舒', '梁知非'],
          lessons: ['三张卷子的脾气', '职业理念', '教育法律法规', '课程与教学', '学生心理', '教学设计题'],
        },
        {
          name: '面试结构化密训',
          brief: '每晚一题一复盘，开口不再大脑空白',
          soldAs: 'single',
          price: 698,
          originalPrice: 998,
          teachers: ['秦望舒'],
          lessons: ['先听清题目', '家长来了', '课堂上有人吵架', '同事不同意你', '最后三十秒'],
        },
        {
          name: '写作批改十次卡',
          brief: '一次一份手写批注，材料作文稳定 38+',
          soldAs: 'flash',
          price: 159,
          originalPrice: 299,
          needsIdentity: true,
          teachers: ['梁知非'],
          lessons: ['立意只要一句话', '开头六十字', '例子从哪里来', '结尾收住'],
        },
        {
          name: '试讲教室开放日',
          brief: '黑板、粉笔、评委席，按考场流程走一遍',
          soldAs: 'offline',
          price: 49,
          originalPrice: 99,
          teachers: ['秦望舒'],
        },
        {
          name: '同学结伴备考团',
          brief: '三人一起打卡，互相讲题效率翻倍',
          soldAs: 'group',
          price: 368,
          originalPrice: 568,
          teachers: ['梁知非'],
          lessons: ['分工：一人一章', '讲给对方听', '互相出卷'],
        },
      ],
      免费体验: [
        {
          name: '教资报考一次说清',
          brief: '学历、户籍、科目，报名前先听这节',
          soldAs: 'single',
          price: 0,
          originalPrice: 39,
          teachers: ['江晚照'],
          lessons: [{ name: '报名表上的每一格', isFree: true }],
        },
      ],
    },
  },
  {
    name: '幼师面试',
    board: BOARD,
    categories: {
      热门课程: [
        {
          name: '幼儿园面试技能班',
          brief: '弹唱讲故事，三样技能十四天成型',
          soldAs: 'single',
          price: 458,
          originalPrice: 698,
          teachers: ['秦望舒'],
          lessons: ['蹲下来说话', '把故事讲活', '边弹边唱', '一张纸的手工'],
        },
        {
          name: '儿歌弹唱二十首',
          brief: '从右手旋律到左右手合奏',
          soldAs: 'single',
          price: 99,
          originalPrice: 169,
          teachers: ['秦望舒'],
          lessons: ['右手五首', '左手和弦', '合起来'],
        },
      ],
    },
  },
  {
    name: '普通话',
    board: BOARD,
    categories: {
      热门课程: [
        {
          name: '普通话二甲训练营',
          brief: '平翘舌、前后鼻，21 天把舌头放对地方',
          soldAs: 'single',
          price: 199,
          originalPrice: 329,
          teachers: ['秦望舒'],
          lessons: ['舌尖在哪里', '安与昂', '轻声和儿化', '一口气读完短文'],
        },
        {
          name: '命题说话三分钟',
          brief: '五个万能素材撑起三十个题目',
          soldAs: 'distribution',
          price: 39,
          originalPrice: 79,
          teachers: ['梁知非'],
          lessons: [{ name: '说满三分钟的骨架', isFree: true }, '我的家乡', '难忘的一天'],
        },
      ],
    },
  },
  {
    name: '书法教学',
    board: BOARD,
    categories: {
      热门课程: [
        {
          name: '粉笔字三十天',
          brief: '每天一行，板书也能加分',
          soldAs: 'single',
          price: 89,
          originalPrice: 149,
          teachers: ['梁知非'],
          lessons: ['握笔与站姿', '横要平', '写一行不歪', '板书的布局'],
        },
        {
          name: '硬笔楷书入门',
          brief: '横平竖直只是开始',
          soldAs: 'single',
          price: 69,
          originalPrice: 119,
          teachers: ['梁知非'],
          lessons: ['八个基本笔画', '偏旁让位', '字里的重心'],
        },
      ],
    },
  },
  {
    name: '家庭教育',
    board: BOARD,
    categories: {
      热门课程: [
        {
          name: '家庭教育指导师',
          brief: '亲子沟通、习惯养成、青春期三大模块',
          soldAs: 'single',
          price: 1080,
          originalPrice: 1480,
          teachers: ['苏听澜'],
          lessons: ['孩子不听，先看关系', '习惯从小处开始', '手机放在哪里', '青春期的关门声', '第一次家访'],
        },
        {
          name: '不吼不叫写作业',
          brief: '一套今晚就能用的对话模板',
          soldAs: 'bargain',
          price: 0,
          originalPrice: 59,
          teachers: ['苏听澜'],
          lessons: ['作业前的五分钟', '写错了怎么说'],
        },
      ],
    },
  },
]
