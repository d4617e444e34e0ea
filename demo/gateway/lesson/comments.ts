/*
 * Supplies the texts for rating a lesson and a school's list of comments. The seeds name lessons
 * and people as plain text, and commentsIn resolves them against one school, inventing tags and
 * times from a seed's position. The resulting list is also where new comments are added at the
 * front, so callers must share it rather than copy it.
 */
import { kept } from '../../lib/state'
import { type Lesson, studyOf } from '../../school/classes'
import type { Org } from '../../school/orgs'
import type { User } from '../../school/people'
import { personNamed } from '../../school/school'
import { moment } from '../../school/time'

/**
 * Tag ids are made from the positions here, so reordering changes which text an id stands for.
 * Seeded comments draw on the first six only, so the last two appear just when a learner picks
 * them.
 */
export const tagTexts = [
  '讲解清楚',
  '节奏刚好',
  '案例生动',
  '互动及时',
  '板书漂亮',
  '幽默风趣',
  '语速偏快',
  '希望多做题',
]
export const starTitles = ['内容讲解', '课堂互动', '课件质量']

export interface Comment {
  /** Missing for anonymous comments. */
  by?: User
  lesson: Lesson
  /**
   * Seeded comments hold a single number. Posted ones hold as many as the request sent.
   */
  stars: number[]
  tags: string[]
  content: string
  /**
   * Needs to sort in front of older comments by position, since commentsIn doesn't sort by this
   * value.
   */
  createTime: string
}

interface CommentSeed {
  /**
   * Left out for an anonymous comment.
   */
  by?: string
  /**
   * Must equal a lesson's name exactly, or the comment is dropped.
   */
  lesson: string
  stars: number
  content: string
}

/**
 * The position decides a seed's time and tags, so inserting one in the middle shifts those of the
 * seeds after it.
 */
const seeds: CommentSeed[] = [
  {
    by: '何青',
    lesson: '生命体征的观察与记录',
    stars: 5,
    content: '第一次知道呼吸也能数得这么有讲究，下课就拉着我妈数了一分钟。',
  },
  {
    by: '林小满',
    lesson: '无菌技术操作要点',
    stars: 5,
    content: '戴手套那段回放看了五遍，今天科里考核一次过！',
  },
  { by: '祝余', lesson: '静脉输液与输血', stars: 4, content: '滴速计算终于不怕了，希望再多两道例题。' },
  {
    by: '闻人雪',
    lesson: '高血压病人的一天',
    stars: 5,
    content: '跟着一个病人从早上走到晚上，药怎么吃自然就记住了。',
  },
  { by: '方知有', lesson: '护理程序：从评估到评价', stars: 5, content: '把流程讲成了一个故事，记得特别牢。' },
  { by: '闻人雪', lesson: '给药护理：三查八对', stars: 5, content: '' },
  { by: '石磊', lesson: '噎食怎么办', stars: 5, content: '周六学的，周日晚饭就用上了。谢谢老师。' },
  { by: '乔麦', lesson: '医院环境与病床单位', stars: 4, content: '铺床角的动作可以再慢一点点。' },
  { by: '白术', lesson: '生命体征的观察与记录', stars: 5, content: '老师会记得每个人上次问了什么，很感动。' },
  { by: '夏至', lesson: '冷热疗法的适应与禁忌', stars: 5, content: '冰袋放哪里不放哪里，一张图解决。' },
  { by: '叶知秋', lesson: '材料作文审题', stars: 5, content: '原来我一直在写自己想写的，不是题目要我写的。' },
  { lesson: '无菌技术操作要点', stars: 3, content: '直播有几秒卡顿，回放正常。' },
  { by: '安禾', lesson: '静脉输液与输血', stars: 5, content: '讲到病人紧张时怎么说话，这是书上没有的。' },
  { by: '杜若', lesson: '护理程序：从评估到评价', stars: 4, content: '适合零基础，进度稳。' },
  { by: '陆迟', lesson: '心肺复苏实操', stars: 5, content: '按到第三轮手就抖了，才知道为什么要换人。' },
  { by: '陆迟', lesson: '给药护理：三查八对', stars: 5, content: '口诀不多，但是每一句都有用。' },
  { by: '温酒', lesson: '生命体征的观察与记录', stars: 5, content: '在夜班休息室听完的，一点没困。' },
  { by: '苏木', lesson: '排泄护理常见考点', stars: 4, content: '这一章很难讲得不尴尬，老师做到了。' },
  { by: '江篱', lesson: '临终关怀与护理文书', stars: 5, content: '听哭了。谢谢老师让我想起为什么选这一行。' },
  { by: '许愿', lesson: '医院环境与病床单位', stars: 5, content: '课件很干净，打印出来就是笔记。' },
  { by: '宁晚', lesson: '无菌技术操作要点', stars: 4, content: '' },
  { by: '半夏', lesson: '心律失常的心电图速读', stars: 5, content: '先找 P 波，我现在看什么波都先找 P 波。' },
  { by: '木棉', lesson: '静脉输液与输血', stars: 5, content: '错题当场讲，特别解渴。' },
  { by: '秋白', lesson: '冷热疗法的适应与禁忌', stars: 5, content: '推荐给了同宿舍的三个人。' },
  { by: '程一诺', lesson: '教育观与学生观', stars: 4, content: '例子都来自真实的课堂，希望再多一点选择题。' },
  { by: '夏小凉', lesson: '护理程序：从评估到评价', stars: 5, content: '终于分清护理诊断和医疗诊断了。' },
  { by: '南星', lesson: '给药护理：三查八对', stars: 4, content: '希望课后练习再多一点。' },
  { by: '半夏', lesson: '生命体征的观察与记录', stars: 5, content: '老师的声音很稳，考前听着安心。' },
  { by: '青黛', lesson: '护理程序：从评估到评价', stars: 5, content: '那张流程图我贴在了书桌前。' },
]

/** Comments on lessons, newest first. */
export const commentsIn = kept((org: Org): Comment[] => {
  const lessons = [...studyOf(org).lessons.values()]
  return seeds.flatMap(({ by, lesson: name, stars, content }, at) => {
    const lesson = lessons.find((one) => one.name === name)
    // An empty array makes flatMap skip the seed, so a school shows only comments on lessons it
    // has. The index still counts skipped seeds, which leaves gaps in the dates but keeps their
    // order.
    if (!lesson) return []
    // The remainder of at by 3 sets the number of tags: none, one or two. Seed 5 takes tags 5 and
    // 8 % 6 = 2, and the step of 3 keeps the two different. Seeds lie two days apart: seed 9 gets
    // day offset -19 and the time 21:03, from 63 % 60.
    return {
      by: by === undefined ? undefined : personNamed(org, by),
      lesson,
      stars: [stars],
      tags: [at, at + 3].slice(0, at % 3).map((tag) => tagTexts[tag % 6]),
      content,
      createTime: moment(-at * 2 - 1, `21:${String((at * 7) % 60).padStart(2, '0')}`),
    }
  })
})
