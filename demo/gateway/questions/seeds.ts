/*
 * Supplies the questions and replies that each school starts with, by school code: a hand-written
 * set with photos, voice, video and anonymous or unanswered cases, a generated list of 500, and an
 * empty one. The table is built once, when the module loads, and the times are worked out at that
 * moment. questionsOf in records.ts turns the entries into live questions and keeps later changes
 * there, so the seeds themselves stay as they are. A seed's position decides the number in its id.
 */
import { hash } from '../../lib/hash'
import { moment, minutes } from '../../school/time'
import { picture } from '../../static/pictures'

export interface ReplySeed {
  /**
   * For a reply, this is also when it becomes visible; one with a later time stays hidden until
   * then.
   */
  at: string
  /**
   * May hold HTML such as bold text, lists or links.
   */
  text: string
  /**
   * Has no effect if the same entry also has a recording or a video.
   */
  photos?: string[]
  /** the recording's name and its length in seconds */
  voice?: [name: string, seconds: number]
}

export interface QuestionSeed extends ReplySeed {
  /** Missing for anonymous questions. */
  by?: string
  /**
   * A subject's name, which is looked up among those of the school.
   */
  subject: string
  /**
   * Takes precedence over voice and photos. Videos all play the same file.
   */
  hasVideo?: boolean
  /** How often it was read and liked before the demo started. */
  watched: number
  liked: number
  /** Users who have saved the question. */
  collectedBy?: string[]
  /**
   * Oldest first, since they are shown in this order. Leave it out for a question that nobody has
   * answered.
   */
  replies?: ReplySeed[]
}

/**
 * Makes pictures labelled from 1 up to the count. It has to stand above the seeds, which call it
 * while they are being built.
 */
const notes = (count: number) =>
  Array.from({ length: count }, (_, at) => picture('slide', '错题整理', String(at + 1)))

/**
 * Each list runs from newest to oldest, as new questions are later put in front. manyQuestions can
 * be called before its definition because function declarations are hoisted; its tables are inside
 * it so that they exist by then.
 */
export const seeds: Record<string, QuestionSeed[]> = {
  zhixing: [
    {
      by: '林小满',
      at: minutes(-26),
      subject: '基础护理',
      text: '无菌持物钳打开包以后，干罐保存到底是 4 小时还是 24 小时？两本教材写得不一样。',
      watched: 18,
      liked: 2,
    },
    {
      by: '林知夏',
      at: minutes(-95),
      subject: '基础护理',
      text: '计算输液滴速时，题目没给滴系数，是默认按 15 还是 20 算？',
      watched: 31,
      liked: 4,
    },
    {
      by: '何青',
      at: moment(-1, '21:14'),
      subject: '内科护理',
      text: '老师，这张心电图里的 P 波去哪儿了？是房颤吗？',
      photos: [picture('cardiogram', '房颤')],
      watched: 206,
      liked: 35,
      collectedBy: ['林知夏'],
      replies: [
        {
          at: moment(-1, '21:52'),
          text: '是房颤。<b>P 波消失</b>，换成大小不等的 f 波，而且 RR 间期绝对不齐。记一句话：“没有 P，不整齐，先想房颤。”',
        },
      ],
    },
    {
      by: '祝余',
      at: moment(-1, '12:40'),
      subject: '内科护理',
      text: '给病人吸痰的时候血氧一直掉，我录了当时问带教老师的话，想听听您的看法。',
      voice: ['吸痰时血氧下降', 40],
      watched: 158,
      liked: 21,
      replies: [
        {
          at: moment(-1, '13:25'),
          text: '先停下来给氧。每次吸痰不超过 15 秒，前后各给 2 分钟纯氧。细节我说给你听。',
          voice: ['吸痰的节奏', 40],
        },
      ],
    },
    {
      by: '林知夏',
      at: moment(-2, '19:08'),
      subject: '外科护理',
      text: '胸腔闭式引流的水封瓶不冒泡了，是好了还是堵了？怎么分辨？',
      watched: 342,
      liked: 57,
      replies: [
        {
          at: moment(-2, '20:30'),
          text: '看水柱。<ul><li>水柱还随呼吸波动：管子是通的，肺在复张。</li><li>水柱也不动，病人又胸闷：多半堵了，先检查有没有打折。</li></ul>',
          photos: [picture('slide', '胸腔闭式引流', '水柱')],
        },
        { at: moment(-1, '08:15'), text: '补充一点：别忘了问病人感觉，仪器之外他的话最早告诉你答案。' },
      ],
    },
    {
      by: '方知有',
      at: moment(-3, '22:31'),
      subject: '儿科护理',
      text: '这是我整理的一周错题，麻烦老师看看薄弱点在哪里，谢谢！',
      photos: notes(12),
      watched: 97,
      liked: 8,
      replies: [
        {
          at: moment(-2, '10:02'),
          text: '整理得很认真。错得最多的是补液：先把“先快后慢、先盐后糖”背熟，再回头做第 3、7、9 页。',
        },
      ],
    },
    {
      at: moment(-4, '09:20'),
      subject: '妇产科护理',
      text: '预产期的推算，月份减 3 还是加 9？遇到 1、2 月总是算错。',
      watched: 264,
      liked: 40,
      collectedBy: ['林知夏'],
      replies: [
        {
          at: moment(-4, '11:45'),
          text: '末次月经在 4 月以后就减 3，1 到 3 月就加 9；日子都加 7。两种算法是同一天，只是不让月份变成负数。',
        },
      ],
    },
    {
      by: '闻人雪',
      at: moment(-5, '18:22'),
      subject: '基础护理',
      text: '我练铺床时自己录了一段，麻烦看看折角的动作对不对。',
      hasVideo: true,
      watched: 189,
      liked: 26,
      replies: [
        {
          at: moment(-5, '20:10'),
          text: '床尾角很平整。手腕再放低一些，腰就不用弯了。',
        },
      ],
    },
    {
      by: '乔麦',
      at: moment(-6, '07:50'),
      subject: '综合素质',
      text: '材料分析题里“素质教育”和“新课改”的要点怎么区分？写到一半总串。',
      watched: 73,
      liked: 9,
    },
    {
      by: '白术',
      at: moment(-7, '16:05'),
      subject: '内科护理',
      text: '血糖仪上显示 “K & Na #2” 是什么意思？<script>document.title = "回答我"</script>说明书里没有。',
      watched: 45,
      liked: 3,
      replies: [
        {
          at: moment(-7, '17:30'),
          text: '那是第 2 组质控结果，和病人的血糖无关。型号说明可以看<a href="https://example.com/manual?type=K%26Na">厂家的网页</a>。',
        },
      ],
    },
    {
      by: '夏至',
      at: moment(-8, '21:00'),
      subject: '教育知识与能力',
      text: '皮亚杰的四个阶段总是记混，有没有好记的办法？',
      watched: 310,
      liked: 62,
      replies: [
        {
          at: moment(-8, '22:18'),
          text: '跟着一个孩子长大：先动手（感知运动），再自说自话（前运算），能分糖果了（具体运算），最后开始辩论（形式运算）。',
        },
      ],
    },
    {
      by: '林知夏',
      at: moment(-9, '20:44'),
      subject: '基础护理',
      text: '压疮 2 期和 3 期的图片我总分不清，关键看哪里？',
      photos: [picture('slide', '压疮', '二期'), picture('slide', '压疮', '三期')],
      watched: 421,
      liked: 88,
      replies: [
        {
          at: moment(-9, '21:36'),
          text: '看皮下脂肪。2 期是浅浅的红色创面或水疱，看不到脂肪；看到黄色的脂肪，就是 3 期。',
        },
      ],
    },
    {
      by: '宁晚',
      at: moment(-11, '13:13'),
      subject: '外科护理',
      text: '术后第一天能不能让病人喝水？医嘱写的是“排气后进食”。',
      watched: 152,
      liked: 17,
      replies: [
        { at: moment(-11, '14:02'), text: '进食不等于润口。排气前可以用棉签湿润口唇，喝水要等医生评估。' },
      ],
    },
  ],
  chenghu: manyQuestions(),
  luxi: [],
}

/** Many questions, for long lists. */
function manyQuestions(): QuestionSeed[] {
  // Pairs of subject and question, used in turn.
  const asks = [
    ['行测', '资料分析里“同比增长百分点”和“增长率”到底差在哪里？'],
    ['申论', '概括题的要点要不要写主语？扣分扣得莫名其妙。'],
    ['面试', '抽到没听过的政策，第一句话该说什么？'],
    ['行测', '图形推理一分钟看不出规律，应该放弃还是再想想？'],
    ['职测', '数量关系的题来不及做，蒙哪个选项更划算？'],
    ['综合应用', '公文写作的落款日期，用汉字还是阿拉伯数字？'],
  ]
  // Three answers for six questions: since six is a multiple of three, a question meets the same
  // answer each time it returns. The first and the fourth share one, for example. Another number
  // of questions could break this pairing.
  const answers = [
    '先看题目问的是“差”还是“比”：百分点是两个百分数相减，增长率是增长的量除以原来的量。',
    '要。没有主语，阅卷老师不知道是谁做了什么；用“政府部门”“基层干部”四个字就够。',
    '先肯定题目里的现象，再说你在身边看到的例子，思路自然就来了。',
  ]
  const people = ['韩山青', '罗一凡', '谢朝云', '邹知行', '高远', '梅若初', '任平生', '尹月白']
  return Array.from({ length: 500 }, (_, at): QuestionSeed => {
    const [subject, text] = asks[at % asks.length]
    // Counts down, so that the newest question has the highest number: position 0 is question 500
    // and position 499 is question 1.
    const number = 500 - at
    // Positions 4, 14, 24 and so on, fifty in all. They are never multiples of five, so each of
    // them has a reply.
    const isOwn = at % 10 === 4
    // Three questions share a day, at 21, 17 and 13 o'clock: positions 0 to 2 fall on yesterday, 3
    // to 5 on the day before. Minutes stay between 10 and 58, so they have two digits and the
    // reply at 22:30 comes after the question.
    const days = -1 - Math.floor(at / 3)
    // Photos, voice and video sit at positions that leave 1, 2 and 3 when divided by four, so no
    // question has two kinds. Every fifth position, starting with 0, gets no reply.
    return {
      by: isOwn ? '林知夏' : people[at % people.length],
      at: moment(days, `${String(21 - (at % 3) * 4)}:${10 + (at % 49)}`),
      subject,
      text: `${text}（第 ${number} 问）`,
      photos:
        at % 4 === 1
          ? Array.from({ length: 1 + (at % 5) }, (_, page) => picture('slide', subject, String(page + 1)))
          : [],
      voice: at % 8 === 2 ? [`第${number}问`, 40] : undefined,
      hasVideo: at % 16 === 7,
      watched: 20 + hash(`watched${at}`, 600),
      liked: hash(`liked${at}`, 60),
      collectedBy: at % 20 < 3 ? ['林知夏'] : [],
      replies: at % 5 ? [{ at: moment(days, '22:30'), text: answers[at % answers.length] }] : [],
    }
  })
}
