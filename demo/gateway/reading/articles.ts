/*
 * Builds a school's articles and the category cards under which the app lists them. Both schools
 * and fields of study share the same seeds; what differs is the ids, which contain the school's
 * code or the board's position. A request names a card by its id, and articlesUnder finds the card
 * again and compares its title with each article's topic. Card titles and article topics must
 * therefore be spelled alike.
 */
import { kept } from '../../lib/state'
import { boardsOf } from '../../school/boards'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { moment } from '../../school/time'
import { picture } from '../../static/pictures'

export interface Article {
  id: string
  title: string
  /**
   * One of the titles in TOPICS; with any other value the article would appear under the
   * recommended card alone.
   */
  topic: string
  cover: string
  author: string
  pushTime: string
  watchCount: number
  /**
   * HTML, unlike abstractInfo, which is the plain text of the first paragraph.
   */
  content: string
  abstractInfo: string
  tags: { title: string }[]
  /** its position among the school's articles */
  place: number
}

/** The category with articles of all topics. */
const RECOMMENDED = '推荐'
/**
 * The order matters: boards after the first get the first two entries only, so the recommended
 * category has to be among them to show up everywhere.
 */
const TOPICS = [RECOMMENDED, '政策解读', '备考方法', '职场故事']

export interface ArticleCard {
  id: string
  title: string
  moduleId: string
  sid: string
}

/** The article categories of each field of study: all for the first one, two for the others. */
export const articleCardsOf = (org: Org): Record<string, ArticleCard[]> =>
  Object.fromEntries(
    boardsOf(org).map((board, boardAt) => [
      board.id,
      TOPICS.slice(0, boardAt ? 2 : undefined).map((title, at) => ({
        id: id(`topic${boardAt}`, at + 1),
        title,
        moduleId: board.id,
        sid: board.id,
      })),
    ]),
  )

/**
 * An article before it belongs to a school. articlesOf adds the id, cover and publishing time.
 */
interface ArticleSeed {
  title: string
  topic: string
  author: string
  /**
   * Whole days before today, with 0 for today. The time of day comes from the article's position.
   */
  daysAgo: number
  reads: number
  tags?: string[]
  /** Additional HTML from an editor, such as a picture, a table or a script. */
  extra?: string
  /**
   * Plain text without tags, at least one entry, as the first also becomes the abstract.
   */
  paragraphs: string[]
}

/**
 * Ordered from newest to oldest. No later step sorts by date, so a new article belongs at the
 * place that fits its daysAgo. Inserting one changes the ids, times of day and places of those
 * after it.
 */
const seeds: ArticleSeed[] = [
  {
    title: '护士资格考试报名前，先核对这五件事',
    topic: '政策解读',
    author: '苏听澜',
    daysAgo: 0,
    reads: 3821,
    tags: ['报名', '材料清单', '护考'],
    extra: `
<table><tr><th>材料</th><th>最常见的问题</th></tr><tr><td>实习证明</td><td>公章与医院名称不一致</td></tr><tr><td>电子照片</td><td>底色不是纯白</td></tr></table>
<script>document.body.textContent = '文章里的脚本不该运行'</script>
<p><img src="${picture('article', '报名前的桌面')}" onerror="document.body.textContent = ''"></p>
<p>还没有准备好的同学，可以先看<a href="https://example.org/guide">报名指南</a>。</p>`,
    paragraphs: [
      '报名系统开放的头两天最拥挤，信息却往往是在最后一天填错的。打开系统之前，先把五样东西放在手边：身份证、毕业证或在读证明、八个月以上的实习证明、一寸白底电子照，以及一个你长期使用的手机号。',
      '实习证明最容易出问题。医院的公章要和实习单位名称完全一致，科室轮转时间加起来要满八个月，缺一天都可能被退回。',
      '提交之后别急着关页面。把报名表保存成文件发给家人一份，现场确认时就算手机没电，也能当场打印。',
    ],
  },
  {
    title: '夜班之后怎么复习？三位学员的作息表',
    topic: '备考方法',
    author: '江晚照',
    daysAgo: 1,
    reads: 2960,
    paragraphs: [
      '下夜班的人最不缺的是毅力，最缺的是清醒的时间。我们请三位在职护士交出了自己的作息表。',
      '第一位把新课放在休息日上午，夜班后只做二十道旧题；第二位在通勤路上听录音，睡前合上书默画一张图；第三位干脆把每周的第一个休息日留给自己，什么也不学。',
      '三个人的共同点只有一个：计划里写的是“做完哪一页”，而不是“学几个小时”。',
    ],
  },
  {
    title: '第一次独立值班，我在护士站写了一张纸条',
    topic: '职场故事',
    author: '林小满',
    daysAgo: 2,
    reads: 5127,
    tags: ['值班'],
    paragraphs: [
      '晚上十一点，带教老师换好衣服对我说：“今晚你来。”我在护士站的便笺上写了三行字：慢一点，核对两遍，不懂就问。',
      '凌晨两点，七床的老先生说胸口闷。我先抬高床头、接上监护，再打给值班医生。那几分钟里，课堂上背过的顺序一条一条自己走了出来。',
      '早上交班时老师翻到那张纸条，在下面添了一行：“今晚做得很好。”',
    ],
  },
  {
    title: '一张图讲清楚心力衰竭的左与右',
    topic: '备考方法',
    author: '许念安',
    daysAgo: 3,
    reads: 4410,
    paragraphs: [
      '左心管肺，右心管全身。左边的泵没力气，血就堵在肺里，于是咳嗽、气喘、夜里憋醒；右边的泵没力气，血就堵在全身，于是脚肿、肝大、脖子上的静脉鼓起来。',
      '做题时先找“堵在哪里”，再选“怎么减轻”。让病人坐起来、双腿下垂，就是让血慢一点回到心脏。',
    ],
  },
  {
    title: '教师资格面试改革后，结构化多了什么',
    topic: '政策解读',
    author: '秦望舒',
    daysAgo: 4,
    reads: 1873,
    paragraphs: [
      '今年的结构化题目里，“你会怎么沟通”出现的次数明显变多。考官想看到的不是标准答案，而是你先听、再说、最后商量出办法的样子。',
      '练习时试着把“我会告诉家长”换成“我会先问问家长”，整段回答的语气会立刻柔软下来。',
    ],
  },
  {
    title: '从药店柜台到医院药房，她用了两年',
    topic: '职场故事',
    author: '温如初',
    daysAgo: 6,
    reads: 2244,
    paragraphs: [
      '白天站柜台，晚上上直播，周末抄处方。何青说，最难的是第一年冬天，药理学翻到第三遍还是记不住。',
      '后来她换了办法：每卖出一盒药，就在心里讲一遍它的去路。两年后，她坐进了医院药房的审方窗口。',
    ],
  },
  {
    title: '错题本不是抄题本',
    topic: '备考方法',
    author: '梁知非',
    daysAgo: 7,
    reads: 3308,
    paragraphs: [
      '把整道题抄下来，往往只是让自己觉得努力。错题本上真正该写的只有两句话：我当时为什么选错，下次看到什么词要停下来。',
      '一周翻一次，能在三秒内说出原因的就划掉。留到最后的那几页，就是你考前一晚要看的全部。',
    ],
  },
  {
    title: '健康管理师证书能做什么工作',
    topic: '政策解读',
    author: '许念安',
    daysAgo: 9,
    reads: 1529,
    paragraphs: [
      '体检中心、社区卫生服务站、企业健康小屋，是目前招聘最多的三个去处。它们看重的并不只是证书，还有你能不能把一张体检报告讲得让人愿意改变。',
    ],
  },
  {
    title: '简历上写“吃苦耐劳”之前，先看看护士长怎么选人',
    topic: '职场故事',
    author: '顾行舟',
    daysAgo: 11,
    reads: 4986,
    paragraphs: [
      '我们问了六位护士长：一分钟看一份简历，看什么？答案很一致：在哪些科室待过，独立做过哪些操作，离开的原因是什么。',
      '把“吃苦耐劳”换成“急诊轮转三个月，独立完成静脉穿刺四百余次”，同样一行字，分量完全不同。',
    ],
  },
  {
    title: '普通话二甲，卡在哪一个音',
    topic: '备考方法',
    author: '秦望舒',
    daysAgo: 13,
    reads: 1190,
    paragraphs: [
      '南方同学多半卡在前后鼻音。先别急着读绕口令，把手指放在鼻翼两侧，读“安”和“昂”，感受一下哪里在振动。',
    ],
  },
  {
    title: '考试当天的行李清单',
    topic: '备考方法',
    author: '江晚照',
    daysAgo: 16,
    reads: 2675,
    paragraphs: [
      '准考证两份、身份证、黑色签字笔两支、手表、一件薄外套、一瓶撕掉标签的水。把它们在前一晚装进同一个袋子，放在门口的鞋子上。',
    ],
  },
  {
    title: '三十五岁转行学护理，来得及吗',
    topic: '职场故事',
    author: '苏听澜',
    daysAgo: 20,
    reads: 6032,
    paragraphs: [
      '班里年龄最大的同学三十八岁。她说自己背书慢，但照顾人很快。毕业那天，实习医院的护士长亲自打来电话问她愿不愿意留下。',
      '来不来得及，有时候要问的不是年龄，而是你愿意重新做几年新人。',
    ],
  },
]

/**
 * Times of day vary with the position: the first article appears at 08:10, the fifth at 09:14. The
 * minutes are 10 plus the position, which makes a valid time for up to fifty articles. The extra
 * HTML follows the paragraphs without a wrapper of its own, so it may contain block elements such
 * as tables.
 */
export const articlesOf = kept((org: Org): Article[] =>
  seeds.map(({ title, topic, author, daysAgo, reads, tags = [], extra = '', paragraphs }, at) => ({
    id: id(`article${org.ocode}`, at + 1),
    title,
    topic,
    cover: picture('article', title),
    author,
    pushTime: moment(-daysAgo, `${String(8 + (at % 3)).padStart(2, '0')}:${10 + at}`),
    watchCount: reads,
    content: paragraphs.map((text) => `<p>${text}</p>`).join('\n') + extra,
    abstractInfo: paragraphs[0],
    tags: tags.map((tag) => ({ title: tag })),
    place: at,
  })),
)

/**
 * Lists the articles for a card in seed order. The result is a new array, which callers may sort
 * without touching the kept one.
 */
export function articlesUnder(org: Org, cardId: string): Article[] {
  // The cards come grouped by board, so they are flattened first. Ids differ between boards even
  // for the same topic.
  const card = Object.values(articleCardsOf(org))
    .flat()
    .find(({ id }) => id === cardId)
  // The recommended card matches each article, another card just its own topic: 职场故事 gives four of
  // the twelve. With an unknown card id nothing matches and the list is empty.
  return articlesOf(org).filter(({ topic }) => card && [RECOMMENDED, topic].includes(card.title))
}
