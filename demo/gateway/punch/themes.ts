import { hash } from '../../lib/hash'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { date } from '../../school/time'
import { picture } from '../../static/pictures'

/** One day's task of a theme. */
export interface Task {
  id: string
  theme: Theme
  day: string
  name: string
  /** HTML */
  content: string
}

/** A small task a day, for as many days as somebody keeps it up. */
export interface Theme {
  id: string
  name: string
  cover: string
  /** The kind of subject, as the lists at the side name it: the board's place, then the level's. */
  subjectType: string
  days: number
  learners: number
  startDay: string
  endDay: string
  tasks: Task[]
}

interface ThemeSeed {
  name: string
  subjectType: string
  days: number
  learners: number
  /** The first day, counted from today. */
  from: number
  /** Every seventh day is free. */
  hasRest?: boolean
}

const WHOLE = '三个生命体征'

const underWay: ThemeSeed[] = [
  { name: `每天${WHOLE}`, subjectType: '00', days: 35, learners: 1864, from: -22 },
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
]

const over: ThemeSeed[] = [
  '秋分到寒露的早读',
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
].map((name, at) => ({
  name,
  subjectType: `0${at % 2}`,
  days: 10 + at,
  learners: 400 + at * 53,
  from: -60 - at * 12,
}))

const topics = [
  '体温：测量前先问一句',
  '脉搏：什么时候要数满一分钟',
  '呼吸：不让病人知道你在数',
  '血压：袖带松紧差一指',
  '疼痛：请病人自己打分',
  '意识：先叫名字，再拍肩膀',
  '尿量：一小时三十毫升的意思',
]

const explained = [
  '今天只做一件事：把这一条讲给身边的人听，听懂了才算会。',
  '先合上书回忆一遍，再来答题。答错的那一题，抄在便签上，贴到明天一定会看见的地方。',
  '在医院里，这些数字不是写在表上的，是写在病人身上的：看一眼面色，摸一下手，再去核对记录。两边对不上的时候，以病人为准。',
  '如果你正在实习，今天找一位老师，请她看你做一遍。被纠正的那个细节，比十道题都值钱。',
]

/** Now a line, now more than fits at first; one was pasted together with a script of its page. */
function contentFor(at: number): string {
  const count = 1 + (at % explained.length)
  const paragraphs = explained.slice(0, count).map((text) => `<p>${text}</p>`)
  const pasted =
    at % 5 === 2 ? '<script>document.title = "打卡"</script><img src="data:," onerror="alert(1)">' : ''
  return paragraphs.join('') + pasted
}

function makeTheme(org: Org, seed: ThemeSeed, count: number): Theme {
  const { from, hasRest, ...fields } = seed
  const theme: Theme = {
    ...fields,
    id: id(`theme${org.ocode}`, count + 1),
    cover: picture('cover', '每日打卡', seed.name),
    startDay: date(from),
    endDay: date(from + seed.days - 1),
    tasks: [],
  }
  theme.tasks = Array.from({ length: seed.days }, (_, at) => at)
    .filter((at) => !hasRest || at % 7 !== 6)
    .map((at) => {
      const name = topics[(at + hash(seed.name, topics.length)) % topics.length]
      return {
        id: id(`task${theme.id}`, at + 1),
        theme,
        day: date(from + at),
        name,
        content: contentFor(at),
      }
    })
  return theme
}

export const themesOf = kept((org: Org): Theme[] =>
  [...underWay, ...over].map((seed, at) => makeTheme(org, seed, at)),
)

export const taskOf = (org: Org, taskId: string) =>
  themesOf(org)
    .flatMap(({ tasks }) => tasks)
    .find(({ id }) => id === taskId)
