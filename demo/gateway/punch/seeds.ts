/** Each school's daily check-in themes, by school code. */

export interface ThemeSeed {
  /**
   * The name does more than label the theme: makeTheme hashes it to choose which topic the first
   * day starts with, so renaming a theme also shifts the topics of its days.
   */
  name: string
  subjectType: string
  /**
   * Counts calendar days, rest days included. With 28 days and hasRest, positions 6, 13, 20 and 27
   * drop out and 24 tasks remain, while the last day is still from + 27.
   */
  days: number
  learners: number
  /** The first day, relative to today. */
  from: number
  /** Every seventh day has no task. */
  hasRest?: boolean
}

interface Campaign {
  /** the field of study of the questions */
  board: string
  /**
   * themesOf puts these before the past themes and numbers the joined list, so a theme added here
   * changes the ids of the ones behind it.
   */
  underWay: ThemeSeed[]
  /**
   * Filled through ended: the first theme runs from day -60 to -51, the second from -72 to -62, so
   * they don't overlap.
   */
  over: ThemeSeed[]
  /** the days' topics, which repeat */
  topics: string[]
  /**
   * Paragraphs that build up over the days: with four texts, the first day shows one, the fourth
   * day all four, and the fifth starts again with one.
   */
  explained: string[]
}

/** Past themes, one after the other. */
const ended = (names: string[]): ThemeSeed[] =>
  names.map((name, at) => ({
    name,
    subjectType: `0${at % 2}`,
    days: 10 + at,
    learners: 400 + at * 53,
    from: -60 - at * 12,
  }))

/**
 * Also serves schools whose code has no campaign. Its board is the one that paperOf compares with
 * when it hands out a full paper.
 */
const zhixing: Campaign = {
  board: '护士资格',
  underWay: [
    { name: '每天三个生命体征', subjectType: '00', days: 35, learners: 1864, from: -22 },
    { name: '晨读十分钟：护理学名词', subjectType: '00', days: 30, learners: 2417, from: -6 },
    { name: '一天一道病例题', subjectType: '01', days: 28, learners: 1206, from: -9, hasRest: true },
    { name: '睡前默画一张心脏图', subjectType: '01', days: 14, learners: 733, from: -4 },
    { name: '二十一天粉笔字', subjectType: '10', days: 21, learners: 958, from: -8 },
    { name: '每日一问：你会怎么沟通', subjectType: '11', days: 30, learners: 642, from: -3 },
    { name: '七天看懂配料表', subjectType: '20', days: 7, learners: 1530, from: -1 },
    { name: '给家人量血压', subjectType: '21', days: 21, learners: 811, from: -11 },
    ...[
      '每天一种药名',
      '十五天洗手法',
      '一句话讲清一个病',
      '晚饭后走三千步',
      '早起背一条法规',
      '每天夸一位同事',
      '无菌操作三十问',
      '听一段心音',
      '一分钟配平液体',
    ].map((name, at) => ({
      name,
      subjectType: `0${at % 2}`,
      days: 15 + at,
      learners: 90 + at * 71,
      from: -at - 1,
    })),
  ],
  over: ended([
    '清晨名词早读',
    '解剖图谱二十天',
    '每天认一种仪器',
    '护士长的一句话',
    '四十道基础题',
    '实习前的十件小事',
    '读完一本急救手册',
    '一天一个缩写',
    '心电图入门三周',
    '每天一张便签',
    '十天学会写交班',
    '儿科用药换算',
  ]),
  topics: [
    '体温：测量前先问一句',
    '脉搏：什么时候要数满一分钟',
    '呼吸：不让病人知道你在数',
    '血压：袖带松紧差一指',
    '疼痛：请病人自己打分',
    '意识：先叫名字，再拍肩膀',
    '尿量：一小时三十毫升的意思',
  ],
  explained: [
    '今天只做一件事：把这一条讲给身边的人听，听懂了才算会。',
    '先合上书回忆一遍，再来答题。答错的那一题，抄在便签上，贴到明天一定会看见的地方。',
    '在医院里，这些数字不是写在表上的，是写在病人身上的：看一眼面色，摸一下手，再去核对记录。两边对不上的时候，以病人为准。',
    '如果你正在实习，今天找一位老师，请她看你做一遍。被纠正的那个细节，比十道题都值钱。',
  ],
}

const chenghu: Campaign = {
  board: '公务员',
  underWay: [
    { name: '每天五道言语题', subjectType: '00', days: 35, learners: 1320, from: -22 },
    { name: '晨读十分钟：规范表达', subjectType: '00', days: 30, learners: 1764, from: -6 },
    { name: '一天一张资料图', subjectType: '01', days: 28, learners: 905, from: -9, hasRest: true },
    { name: '睡前改一段申论', subjectType: '01', days: 14, learners: 618, from: -4 },
    { name: '二十一天速算', subjectType: '10', days: 21, learners: 1107, from: -8 },
    { name: '每日一问：你会怎么协调', subjectType: '10', days: 30, learners: 582, from: -3 },
  ],
  over: ended([
    '一百道判断题',
    '申论开头三十段',
    '十天认全图形规律',
    '面试前的十次开口',
    '两周学会截位直除',
    '读完一本公文手册',
  ]),
  topics: [
    '言语：先找转折，再看选项',
    '资料：先列式子，再动手算',
    '判断：翻译推理只认字面',
    '图形：先数数量，再看位置',
    '数量：三十秒没思路就跳过',
    '申论：材料里的词比自己的好',
    '面试：先说看法，再说办法',
  ],
  explained: [
    '今天只做一件事：把这一条讲给一起备考的人听，听懂了才算会。',
    '先合上书回忆一遍，再来答题。答错的那一题，抄在便签上，贴到明天一定会看见的地方。',
    '考场上难的不是某一题，是一题接着一题。每做完五道看一眼表：超过四分钟，下一道难的就先放过去。',
    '如果你也在准备面试，今天对着镜子说满三分钟，录下来听一遍。自己听出来的口头禅，比十道题都值钱。',
  ],
}

/**
 * The keys must equal the schools' ocode. The zhixing entry has to stay, because campaignOf falls
 * back to it.
 */
export const campaigns: Record<string, Campaign> = { zhixing, chenghu }
