/** The class groups' first messages. */
import { jobsOf } from '../../gateway/careers/jobs'
import { hash } from '../../lib/hash'
import { picture } from '../../static/pictures'
import type { Lesson, PlanClass, Subject } from '../classes'
import type { Org } from '../orgs'
import type { Teacher } from '../teachers'
import { minutes } from '../time'

/**
 * `TEXT` content is the plain string. The other two carry a card as JSON, so readers must parse
 * it.
 */
export type ContentType = 'TEXT' | 'IMG' | 'TIM_CUSTOM_ELEM'

/**
 * What a talk can draw on: names, lessons and jobs come from here, so that the cards link to
 * things that exist in the demo.
 */
interface Place {
  org: Org
  plan: PlanClass
  subject: Subject
  supervisor: Teacher
}

/**
 * A line ready to send, with `from` holding an id where a `Line` has a name.
 */
interface Said {
  from: string
  sendTime: string
  contentType: ContentType
  content: string
}

/** The sender's name, how many minutes ago, and a text or card. */
type Line = [who: string, ago: number, content: string | Card]

/**
 * The whole card is serialised as the message's content. Its `type` also decides the content type:
 * `IMG` stays an image, everything else becomes a custom element.
 */
interface Card {
  type: string
  title?: string
  imgUrl?: string
  linkUrl?: string
  list?: { title: string; linkUrl: string }[]
}

/**
 * Ages in the talks are in minutes, so `9 * DAY - 2` is two minutes after `9 * DAY`.
 */
const HOUR = 60
const DAY = 24 * HOUR

/** Senders in the talks below: the class's head teacher and its supervisor. */
const HEAD = '班主任'
/**
 * Like `HEAD`, this is a key that `talkOf` swaps for a person's id. Any other sender must be
 * spelled exactly like a member's `stuName`.
 */
const WATCH = '督学'

/**
 * The page needs three ids from one lesson: its plan class, its course (as `classesId`) and its
 * own (as `scheduleId`).
 */
const lessonPage = ({ id: scheduleId, course: { id: classesId, planId } }: Lesson, page: string) =>
  `/pagesLearn/pages/${page}?planclassesId=${planId}&classesId=${classesId}&scheduleId=${scheduleId}`
const classPage = (lesson: Lesson) => lessonPage(lesson, 'openClassList/openClass/openClass')
const materialPage = (lesson: Lesson) =>
  lessonPage(lesson, 'openClassList/openClass/chapterResourceList/chapterResourceList')

/**
 * Lines run from oldest to newest, so each age is smaller than the one before. Keep that order
 * when inserting a line, as nothing sorts them later.
 */
function nursingTalk({ org, subject }: Place): Line[] {
  // The subject's first course needs at least six lessons and the organisation at least one job;
  // otherwise reading a name or `companyName` below throws.
  const [course] = subject.courses
  const [first, second, third, fourth, live, next] = course.lessons
  const [job] = jobsOf(org)
  return [
    [HEAD, 9 * DAY, { type: 'WELCOME', title: '欢迎加入护士资格全程班，我是你们的班主任。' }],
    [HEAD, 9 * DAY - 2, '大家好！课表、讲义和作业都在“学习”里，有问题直接在群里问[微笑]'],
    ['沈泽川', 9 * DAY - 6, '老师好，终于等到开班了'],
    ['林小满', 9 * DAY - 7, '报到！夜班护士一枚[睡]'],
    ['祝余', 9 * DAY - 9, '同夜班，握个手[握手]'],
    [
      HEAD,
      8 * DAY,
      {
        type: 'CourseTime',
        title: `《${course.name}》课表出来了，晚上七点半见。`,
        imgUrl: course.cover,
        linkUrl: classPage(first),
      },
    ],
    ['方知有', 8 * DAY - 14, '没赶上直播的话，回放什么时候有？'],
    [WATCH, 8 * DAY - 17, '下课后一小时内。先看讲义再看回放，效率高一倍。'],
    ['闻人雪', 8 * DAY - 18, '收到[ok]'],
    ['乔麦', 7 * DAY, `《${first.name}》这节，评估和诊断我老是分不清`],
    ['安禾', 7 * DAY - 3, '评估是收集资料，诊断是下结论呀'],
    ['乔麦', 7 * DAY - 4, '一句话讲明白了[拇指]'],
    [
      HEAD,
      6 * DAY,
      {
        type: 'ClassTime',
        title: `今晚预习：${second.name}`,
        imgUrl: course.cover,
        linkUrl: materialPage(second),
      },
    ],
    [
      WATCH,
      6 * DAY - 90,
      {
        type: 'Task',
        title: '本周要做的事',
        list: [first, second, third].map((lesson) => ({
          title: `复习《${lesson.name}》并完成课后练习`,
          linkUrl: materialPage(lesson),
        })),
      },
    ],
    ['白术', 6 * DAY - 95, '任务二做完了，错了三道[难过]'],
    [WATCH, 6 * DAY - 97, '错题会自动进错题本，周末我们一起过一遍。'],
    ['杜若', 5 * DAY, { type: 'IMG', imgUrl: picture('slide', '生命体征', '手写笔记') }],
    ['杜若', 5 * DAY - 1, '昨晚的笔记，需要的自取'],
    ['林知夏', 5 * DAY - 3, '字也太好看了吧[鼓掌]'],
    ['陆迟', 5 * DAY - 8, '体温计那张表可以直接背'],
    [
      HEAD,
      4 * DAY,
      {
        type: 'Report',
        title: `《${third.name}》的学习报告`,
        linkUrl: lessonPage(third, 'report/learnReport'),
      },
    ],
    ['温酒', 4 * DAY - 12, '正确率 60 多，是不是有点危险'],
    [HEAD, 4 * DAY - 15, '第一轮 60 以上就在节奏里，别急。'],
    ['苏木', 3 * DAY, '无菌区和清洁区，手过了腰就算污染对吗？'],
    [WATCH, 3 * DAY - 4, '对，腰以下、肩以上和背后都算。\n考试常考“手放胸前”。'],
    ['苏木', 3 * DAY - 5, '明白了，谢谢老师'],
    [HEAD, 2 * DAY, { type: 'Inspire', title: '坚持到第七天的人，已经超过一半报名的同学。' }],
    ['江篱', 2 * DAY - 30, '本来想躺平的，被这句话叫起来了[努力]'],
    [
      HEAD,
      2 * DAY - 200,
      {
        type: 'Job',
        title: `${job.companyName}在招${job.jobName}，看看你的匹配度。`,
        linkUrl: `/pagesJob/pages/recommend/jobDetail/jobDetail?stationId=${job.stationId}`,
      },
    ],
    ['许愿', 2 * DAY - 210, '应届可以投吗？'],
    [HEAD, 2 * DAY - 214, '可以，先把简历发我看看。'],
    ['宁晚', DAY, `《${fourth.name}》的练习第 5 题，体温 < 35℃ 选哪个？`],
    ['木棉', DAY - 2, '体温过低，先保暖，再测一次'],
    ['林知夏', DAY - 3, '我也选的保暖，对了[快乐]'],
    [WATCH, DAY - 20, { type: 'AT', title: '@林知夏 今天的练习还差一组，睡前补上哦' }],
    ['林知夏', DAY - 25, '马上去！'],
    ['秋白', 5 * HOUR, '今晚几点开始？'],
    [HEAD, 5 * HOUR - 2, `《${live.name}》已经可以进教室了，来晚的看回放。`],
    ['夏小凉', 3 * HOUR, '在地铁上，用手机听[咖啡]'],
    [HEAD, 2 * HOUR, `听完记得预习《${next.name}》，明天见[月亮]`],
  ]
}

const topics = [
  '心力衰竭',
  '心律失常',
  '高血压',
  '冠心病',
  '肺炎',
  '慢阻肺',
  '哮喘',
  '消化性溃疡',
  '肝硬化',
  '糖尿病',
]
const feelings = [
  '比昨天稳',
  '还要再看一遍',
  '终于记住了',
  '错的都是粗心',
  '计算题拖后腿',
  '手感不错',
  '先睡，明天补',
]

/** Learners check in daily. Makes a chat with a long history. */
const CHECK_INS = 1000

/**
 * Goes round the members in turn, one check-in each, so the class needs at least one member. With
 * 40 members, check-in 41 has day 1 and place 1: the second member's second check-in, shown as
 * 第2天.
 */
function checkIns({ plan }: Place): Line[] {
  const names = [...plan.members].map(({ stuName }) => stuName)
  return Array.from({ length: CHECK_INS }, (_, at) => {
    const [day, place] = [Math.floor(at / names.length), at % names.length]
    const name = names[place]
    // Check-ins are 55 minutes apart plus a shift below 30, so the shift can't change their order.
    // The last one, at 999, is 55 to 84 minutes old.
    const ago = (CHECK_INS - at) * 55 + hash(`${at}`, 30)
    // Between 20 and 49 questions, of which at most 8 are wrong, so `right` is at least 12 and
    // can't exceed `done`. Swapping name and day gives the second hash a different input from the
    // first.
    const done = 20 + hash(`${name}${day}`, 30)
    const right = done - hash(`${day}${name}`, 9)
    // Members next to each other get successive topics, and each member moves on by one a day. Day
    // 1 and place 9 make 10, which wraps round to the first topic.
    const topic = topics[(day + place) % topics.length]
    const feeling = feelings[hash(`${name}${day}!`, feelings.length)]
    return [name, ago, `第${day + 1}天打卡：${topic}，做 ${done} 题对 ${right} 题，${feeling}。`]
  })
}

/**
 * Used for a class group without a talk of its own. Both senders are roles, so it works whoever
 * the members are.
 */
const greetings = (): Line[] => [
  [HEAD, 3 * DAY, '大家好，这里是班级群，上课、作业和考试的消息都会发在这里[微笑]'],
  [WATCH, 3 * DAY - 8, '有不会的题直接发上来，我每天晚上集中回复。'],
]

/**
 * Keys are the plan class's name, a space and the subject's name. Renaming either in the seeds
 * silently switches that group to the greetings.
 */
const talks: Record<string, (place: Place) => Line[]> = {
  '护士资格全程班（晚课） 基础护理学': nursingTalk,
  '护士资格全程班（晚课） 内科护理学': checkIns,
}

/** Chats between a teacher and a learner. The last lines are unread. */
export const privateTalks: Record<string, { teacher: string; learner: string; lines: Line[] }[]> = {
  zhixing: [
    {
      teacher: '苏听澜',
      learner: '林知夏',
      lines: [
        ['苏听澜', 3 * DAY, '知夏，我是你的专属学服，学习上有什么事都可以找我。'],
        ['林知夏', 3 * DAY - 4, '老师好！请问报名材料要准备哪些？'],
        ['苏听澜', 3 * DAY - 9, '身份证、毕业证、实习证明，三样扫描件就够了。'],
        ['林知夏', 3 * DAY - 11, '好的，谢谢老师[抱拳]'],
        ['苏听澜', 40, '这周的周测记得做哦'],
        ['苏听澜', 39, '做完我们一起看看哪一章要补[微笑]'],
      ],
    },
  ],
}

/**
 * Picks the talk by plan class and subject, then turns names into ids. Roles are tried before
 * members, and an unknown name throws, so a misspelt sender shows up at once instead of as a
 * message from nobody.
 */
export function talkOf(place: Place): Said[] {
  const { plan, subject, supervisor } = place
  const roles: Record<string, string> = { [HEAD]: plan.headTeacher.id, [WATCH]: supervisor.id }
  // If two members share a `stuName`, the later one gets the lines.
  const learners = new Map([...plan.members].map(({ stuName, id }) => [stuName, id]))
  const lines = (talks[`${plan.name} ${subject.name}`] ?? greetings)(place)
  return said(lines, (who) => roles[who] ?? learners.get(who) ?? missing(who))
}

/**
 * The lookup is passed in, so lines from outside a class group, such as those in `privateTalks`,
 * can bring their own way to find ids.
 */
export const said = (lines: Line[], idOf: (name: string) => string): Said[] =>
  lines.map(([who, ago, content]) => ({
    from: idOf(who),
    sendTime: minutes(-ago),
    ...(typeof content === 'string'
      ? { contentType: 'TEXT' as const, content }
      : {
          contentType: content.type === 'IMG' ? ('IMG' as const) : ('TIM_CUSTOM_ELEM' as const),
          content: JSON.stringify(content),
        }),
  }))

function missing(who: string): never {
  throw new Error(`${who} is not in this class`)
}
