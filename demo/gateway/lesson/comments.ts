import { kept } from '../../lib/state'
import type { Teacher } from '../../school/teachers'
import { day, shown } from '../../school/time'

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
  stuPhoto: string
  stuName: string
  stars: { starts: number }[]
  scheduleName: string
  tags: { appraiseTagName: string }[]
  content: string
  createTime: string
}

const said: [name: string, lesson: string, stars: number, content: string][] = [
  ['何青', '生命体征的观察与记录', 5, '第一次知道呼吸也能数得这么有讲究，下课就拉着我妈数了一分钟。'],
  ['林小满', '无菌技术操作要点', 5, '戴手套那段回放看了五遍，今天科里考核一次过！'],
  ['祝余', '静脉输液与输血', 4, '滴速计算终于不怕了，希望再多两道例题。'],
  ['方知有', '护理程序：从评估到评价', 5, '把流程讲成了一个故事，记得特别牢。'],
  ['闻人雪', '给药护理：三查八对', 5, ''],
  ['乔麦', '医院环境与病床单位', 4, '铺床角的动作可以再慢一点点。'],
  ['白术', '生命体征的观察与记录', 5, '老师会记得每个人上次问了什么，很感动。'],
  ['夏至', '冷热疗法的适应与禁忌', 5, '冰袋放哪里不放哪里，一张图解决。'],
  ['', '无菌技术操作要点', 3, '直播有几秒卡顿，回放正常。'],
  ['安禾', '静脉输液与输血', 5, '讲到病人紧张时怎么说话，这是书上没有的。'],
  ['杜若', '护理程序：从评估到评价', 4, '适合零基础，进度稳。'],
  ['陆迟', '给药护理：三查八对', 5, '口诀不多，但是每一句都有用。'],
  ['温酒', '生命体征的观察与记录', 5, '在夜班休息室听完的，一点没困。'],
  ['苏木', '排泄护理常见考点', 4, '这一章很难讲得不尴尬，老师做到了。'],
  ['江篱', '临终关怀与护理文书', 5, '听哭了。谢谢老师让我想起为什么选这一行。'],
  ['许愿', '医院环境与病床单位', 5, '课件很干净，打印出来就是笔记。'],
  ['阿宁', '无菌技术操作要点', 4, ''],
  ['木棉', '静脉输液与输血', 5, '错题当场讲，特别解渴。'],
  ['秋白', '冷热疗法的适应与禁忌', 5, '推荐给了同宿舍的三个人。'],
  ['小夏', '护理程序：从评估到评价', 5, '终于分清护理诊断和医疗诊断了。'],
  ['南星', '给药护理：三查八对', 4, '希望课后练习再多一点。'],
  ['半夏', '生命体征的观察与记录', 5, '老师的声音很稳，考前听着安心。'],
  ['青黛', '考前串讲：一张图过全书', 5, '那张图我贴在了书桌前。'],
]

/** What learners said about a teacher's lessons, the newest first. */
export const commentsOn = kept((_teacher: Teacher): Comment[] =>
  said.map(([stuName, scheduleName, starts, content], at) => ({
    stuPhoto: stuName && `/cdn/data/img/avatar/${encodeURIComponent(stuName)}.png`,
    stuName,
    stars: [{ starts }],
    scheduleName,
    tags: [at, at + 3].slice(0, at % 3).map((tag) => ({ appraiseTagName: tagTexts[tag % 6] })),
    content,
    createTime: shown(day(-at * 2 - 1, `21:${String((at * 7) % 60).padStart(2, '0')}`)),
  })),
)
