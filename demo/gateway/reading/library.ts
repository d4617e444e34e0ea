/*
 * Supplies the reading material of an organisation: books arranged in categories and columns, and
 * a list of documents. Both are built from constant tables, with the organisation's code in the
 * ids, so that two organisations get the same titles under different ids. Books are numbered while
 * the nested table is walked, and `ebooksOf` flattens that result instead of building books again,
 * so both views show the same ids.
 */
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { day } from '../../school/time'

export interface Ebook {
  id: string
  title: string
  brief: string
  author: string
  coverImgUrl: string
  /** "1" finished, "0" still growing. */
  finish: string
  readNum: number
}

/**
 * A labelled tuple keeps the table below to one line per book; `makeBook` unpacks it by position,
 * so the order of the parts matters.
 */
type BookSeed = [title: string, author: string, brief: string, finish: '0' | '1', readNum: number]

/**
 * Category, then column, then books. The order of the keys is the order on display and also
 * decides the numbers in the ids.
 */
const shelves: Record<string, Record<string, BookSeed[]>> = {
  专业: {
    护理手记: [
      ['病房里的第一年', '林小满', '四十八个值班的夜晚，和一位新护士慢慢站稳的过程。', '1', 18260],
      ['带教老师的口袋本', '顾行舟', '那些课本没写、但每天都会用到的小办法。', '0', 9431],
      ['急诊门口的长椅', '周以宁', '在最匆忙的地方，看见人们如何彼此照顾。', '1', 12075],
      ['儿科病房绘本', '叶疏桐', '给害怕打针的孩子，也给第一次扎针的你。', '1', 7302],
    ],
    讲台内外: [
      ['第一堂课之前', '秦望舒', '从备课到走上讲台的四十分钟。', '1', 10844],
      ['板书的秘密', '梁知非', '好的板书，是学生带得走的一张地图。', '0', 3920],
      ['教室后排', '梁知非', '写给那些不爱举手的孩子。', '1', 6688],
    ],
  },
  成长: {
    小步前进: [
      ['每天二十分钟', '江晚照', '把大目标拆成抬脚就能迈过去的台阶。', '1', 22019],
      ['考前焦虑说明书', '苏听澜', '紧张不是敌人，它只是来提醒你在乎。', '1', 15377],
      ['下班后的书桌', '何青', '一位药店店员的两年备考日记。', '0', 8126],
    ],
    把话说好: [
      ['倾听的人', '苏听澜', '先听完，再开口。', '1', 9950],
      ['三分钟自我介绍', '宋时微', '让考官记住你，而不是记住你的紧张。', '1', 5213],
    ],
  },
  生活: {
    吃好一点: [
      ['夜班便当', '叶疏桐', '二十道凉了也好吃的菜。', '1', 13408],
      ['一碗汤的功夫', '温如初', '四季汤水与它们的道理。', '0', 4471],
    ],
    出门走走: [['云桐散步地图', '江晚照', '十二条能走完一集有声书的路线。', '1', 3095]],
  },
}

export interface BookColumn {
  id: string
  title: string
  matEbookVOList: Ebook[]
}

export interface BookCategory {
  id: string
  name: string
  columns: BookColumn[]
}

/**
 * The counters live inside the function, so the numbering starts afresh for each organisation.
 * They run on across columns and categories: the first column holds four books, so the first book
 * of the second column gets number 5, and the first column of the second category gets number 3.
 */
export const bookCategoriesOf = kept((org: Org): BookCategory[] => {
  let books = 0
  let columns = 0
  // Must be called once per book and in display order, because each call moves the counter on.
  const makeBook = ([title, author, brief, finish, readNum]: BookSeed): Ebook => ({
    id: id(`ebook${org.ocode}`, ++books),
    title,
    author,
    brief,
    finish,
    readNum,
    coverImgUrl: `/cdn/data/img/book/${encodeURIComponent(`${title}-${author}`)}.png`,
  })
  return Object.entries(shelves).map(([name, ofCategory], at) => ({
    id: id(`bookCategory${org.ocode}`, at + 1),
    name,
    columns: Object.entries(ofCategory).map(([title, seeds]) => ({
      id: id(`bookColumn${org.ocode}`, ++columns),
      title,
      matEbookVOList: seeds.map(makeBook),
    })),
  }))
})

/**
 * Keeps the order in which the books were numbered: the book at index 4 is the one with number 5.
 */
export const ebooksOf = (org: Org) =>
  bookCategoriesOf(org).flatMap(({ columns }) => columns.flatMap(({ matEbookVOList }) => matEbookVOList))

export const dailyQuotes = [
  ['不必等到准备好|先翻开第一页', '晨光'],
  ['慢慢来|比较快', '山路'],
  ['今天背不下来的|明天会认出你', '灯塔'],
  ['照顾别人之前|先喝一口水', '茶歇'],
] as const

export interface LibraryDocument {
  id: string
  title: string
  group: string
  cover: string
  createTime: string
  downloadNum: number
  watchNum: number
  /** How many readers found it good; the third way to sort. */
  score: number
}

export const DOCUMENT_GROUPS = [
  '简历模板',
  '面试题库',
  '考试大纲',
  '操作规范',
  '政策文件',
  '教案范例',
  '思维导图',
  '合同范本',
  '表格工具',
]

const documents: [title: string, group: string, daysAgo: number, downloads: number, reads: number][] = [
  ['护理岗位简历模板（三套）', '简历模板', 1, 1820, 6204],
  ['护士面试高频 60 问', '面试题库', 2, 2391, 8812],
  ['护士资格考试大纲对照表', '考试大纲', 3, 988, 3190],
  ['静脉输液操作流程图', '操作规范', 5, 1475, 4022],
  ['教师资格面试试讲教案 20 篇', '教案范例', 6, 1204, 3977],
  ['内科护理思维导图全册', '思维导图', 8, 3310, 9140],
  ['劳动合同签订前检查清单', '合同范本', 10, 612, 1805],
  ['排班表与值班交接表', '表格工具', 12, 870, 2260],
  ['执业药师继续教育办法解读', '政策文件', 15, 341, 1122],
  ['幼儿园一日活动记录表', '表格工具', 18, 529, 1490],
  ['无菌技术评分标准', '操作规范', 22, 1163, 3085],
  ['应届生自我介绍范例', '面试题库', 27, 1946, 5573],
]

/**
 * The position gives the id and, multiplied by 7 modulo 12, a score that follows neither date nor
 * downloads: 0, 7, 2, 9 for the first four. With twelve rows no score occurs twice.
 */
export const documentsOf = kept((org: Org): LibraryDocument[] =>
  documents.map(([title, group, daysAgo, downloadNum, watchNum], at) => ({
    id: id(`document${org.ocode}`, at + 1),
    title,
    group,
    cover: `/cdn/data/img/document/${encodeURIComponent(`${group}-${title}`)}.png`,
    createTime: day(-daysAgo, '10:20'),
    downloadNum,
    watchNum,
    score: (at * 7) % 12,
  })),
)
