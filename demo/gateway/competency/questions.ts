/** Questions of the job tests. */
import { id } from '../../school/ids'
import { picture } from '../../static/pictures'

export interface Question {
  /** the skill that it tests, and an aspect of it */
  skill: Skill
  /**
   * The report lists the score of a question under this text, so it should read well as a label.
   */
  part: string
  /**
   * Sets only the type number sent to the app. Scoring looks at the length of `right` instead, so
   * a 'several' question with one right answer is scored like a single choice.
   */
  kind: 'one' | 'several' | 'yesOrNo'
  /** HTML from the school's editor */
  stem: string
  /**
   * The texts double as the identity of the options: a ticked option comes back as its text, so
   * the texts within one question must differ.
   */
  options: string[]
  /**
   * Must repeat entries of `options` character for character, because scoring compares the
   * strings.
   */
  right: string[]
  /**
   * Ready image addresses, unlike `sound` and `video`, which hold names.
   */
  pictures?: string[]
  /** the recording's name */
  sound?: string
  /** the video vendor's id */
  video?: string
}

/**
 * A new skill also needs advice, or a place beside 学习能力 in the report's order in tests.ts. Without
 * either, its marks are left out of the report.
 */
export type Skill = '专业知识' | '操作技能' | '沟通表达' | '应急处置' | '学习能力'

/** Advice for weak results. One skill has none, to test the app without it. */
export const advice: Partial<Record<Skill, string>> = {
  专业知识: '每周拿出两个晚上，把常用药的剂量和禁忌按系统过一遍，再做一套章节练习。',
  操作技能: '找一位同学互相计时：七步洗手、静脉穿刺、心肺复苏各练三遍，录下来自己看。',
  沟通表达: '先复述对方的话，再给建议。试着用三句话讲清一件事：是什么、为什么、怎么办。',
  应急处置: '把科室或机构的应急预案画成一张流程图，贴在你每天看得到的地方。',
}

/**
 * A handed-in answer is matched to its question by the stem, so no two stems in one test may be
 * equal, and editing a stem cuts off answers given to the old text.
 */
const bedside: Question[] = [
  {
    skill: '专业知识',
    part: '基础护理',
    kind: 'one',
    stem: '<p>成人静息状态下，<strong>正常脉搏</strong>的范围是？</p>',
    options: ['40–60 次/分', '60–100 次/分', '100–120 次/分', '120–140 次/分'],
    right: ['60–100 次/分'],
  },
  {
    skill: '操作技能',
    part: '无菌观念',
    kind: 'several',
    stem: '<p>看图：为病人换药之前，下面哪些是必须做的？</p>',
    options: ['核对姓名和床号', '洗手、戴口罩', '检查敷料包的有效期', '先揭开伤口看看'],
    right: ['核对姓名和床号', '洗手、戴口罩', '检查敷料包的有效期'],
    pictures: ['换药前的准备', '敷料包'].map((title) => picture('cover', 'nursing', title)),
  },
  {
    skill: '沟通表达',
    part: '倾听',
    kind: 'one',
    stem: '<p>听一段病房里的对话。家属着急地问“怎么还没轮到我们”，你先说哪一句？</p>',
    options: ['大家都在等', '您等了多久了？我马上帮您看一下', '请不要大声说话', '这不归我管'],
    right: ['您等了多久了？我马上帮您看一下'],
    sound: '病房对话',
  },
  {
    skill: '应急处置',
    part: '心肺复苏',
    kind: 'yesOrNo',
    stem: '<p>看完视频再判断：成人胸外按压的深度是 5 到 6 厘米。</p>',
    options: ['正确', '错误'],
    right: ['正确'],
    video: 'room1',
  },
  {
    skill: '学习能力',
    part: '查找资料',
    kind: 'several',
    stem: '<p>遇到没用过的药，你会从哪里确认用法？（可多选）</p>',
    options: [
      '药品说明书',
      '科室用药手册',
      '当班药师',
      '带教老师',
      '医嘱系统的提示',
      '最新的诊疗指南',
      '医院药学部的通知',
      '随便搜到的帖子',
    ],
    right: [
      '药品说明书',
      '科室用药手册',
      '当班药师',
      '带教老师',
      '医嘱系统的提示',
      '最新的诊疗指南',
      '医院药学部的通知',
    ],
  },
]

/**
 * For jobs outside nursing and care. It covers three of the five skills, so a report based on this
 * test alone has three entries.
 */
const anyWork: Question[] = [
  {
    skill: '沟通表达',
    part: '书面表达',
    kind: 'one',
    stem: '<p>要请同事替你一个班，哪条消息最清楚？</p>',
    options: [
      '在吗？',
      '周四有空吗，帮个忙',
      '周四 8:00–16:00 的班能和你周六的换吗？今晚前回我就行',
      '我周四有事，你来吧',
    ],
    right: ['周四 8:00–16:00 的班能和你周六的换吗？今晚前回我就行'],
  },
  {
    skill: '应急处置',
    part: '轻重缓急',
    kind: 'one',
    stem: '<p>电话响了，门口有人摔倒，电脑弹出待办。先做哪件？</p>',
    options: ['接电话', '去扶摔倒的人', '处理待办'],
    right: ['去扶摔倒的人'],
  },
  {
    skill: '学习能力',
    part: '复盘',
    kind: 'yesOrNo',
    stem: '<p>做错一件事之后，写下“下次怎么做”比写下“谁的错”更有用。</p>',
    options: ['正确', '错误'],
    right: ['正确'],
  },
]

export const BEDSIDE = id('competencyTest', 1)
export const ANY_WORK = id('competencyTest', 2)

/**
 * An id without a test gives undefined in spite of the type, so look-ups need `?.` or a default.
 */
export const questionsOf: Record<string, Question[]> = { [BEDSIDE]: bedside, [ANY_WORK]: anyWork }

/**
 * The keys must cover all values of `kind`, because the type number is looked up here without a
 * default.
 */
const kinds = { one: '1', several: '2', yesOrNo: '3' }

/** The test as a static file, without the right answers. */
export const documentOf = (testId: string) =>
  questionsOf[testId]?.map(({ kind, stem, options, pictures = [], sound, video }) => ({
    qeustionType: kinds[kind],
    content: stem,
    subList: options.map((optionContent) => ({ optionContent })),
    imgList: pictures.map((imgUrl) => ({ imgUrl })),
    videoList: video ? [{ videoId: video }] : [],
    audioList: sound ? [{ audioUrl: `/cdn/data/audio/${encodeURIComponent(sound)}.mp3` }] : [],
  }))
