import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { picture } from '../../static/pictures'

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

interface BookSeed {
  title: string
  author: string
  brief: string
  /** New chapters still come. */
  isGrowing?: true
  reads: number
}

/** Categories, the columns in them, and their books. */
const shelves: Record<string, Record<string, BookSeed[]>> = {
  专业: {
    护理手记: [
      {
        title: '病房里的第一年',
        author: '林小满',
        brief: '四十八个值班的夜晚，和一位新护士慢慢站稳的过程。',
        reads: 18260,
      },
      {
        title: '带教老师的口袋本',
        author: '顾行舟',
        brief: '那些课本没写、但每天都会用到的小办法。',
        isGrowing: true,
        reads: 9431,
      },
      {
        title: '急诊门口的长椅',
        author: '周以宁',
        brief: '在最匆忙的地方，看见人们如何彼此照顾。',
        reads: 12075,
      },
      {
        title: '儿科病房绘本',
        author: '叶疏桐',
        brief: '给害怕打针的孩子，也给第一次扎针的你。',
        reads: 7302,
      },
    ],
    讲台内外: [
      { title: '第一堂课之前', author: '秦望舒', brief: '从备课到走上讲台的四十分钟。', reads: 10844 },
      {
        title: '板书的秘密',
        author: '梁知非',
        brief: '好的板书，是学生带得走的一张地图。',
        isGrowing: true,
        reads: 3920,
      },
      { title: '教室后排', author: '梁知非', brief: '写给那些不爱举手的孩子。', reads: 6688 },
    ],
  },
  成长: {
    小步前进: [
      { title: '每天二十分钟', author: '江晚照', brief: '把大目标拆成抬脚就能迈过去的台阶。', reads: 22019 },
      {
        title: '考前焦虑说明书',
        author: '苏听澜',
        brief: '紧张不是敌人，它只是来提醒你在乎。',
        reads: 15377,
      },
      {
        title: '下班后的书桌',
        author: '何青',
        brief: '一位药店店员的两年备考日记。',
        isGrowing: true,
        reads: 8126,
      },
    ],
    把话说好: [
      { title: '倾听的人', author: '苏听澜', brief: '先听完，再开口。', reads: 9950 },
      { title: '三分钟自我介绍', author: '宋时微', brief: '让考官记住你，而不是记住你的紧张。', reads: 5213 },
    ],
  },
  生活: {
    吃好一点: [
      { title: '夜班便当', author: '叶疏桐', brief: '二十道凉了也好吃的菜。', reads: 13408 },
      {
        title: '一碗汤的功夫',
        author: '温如初',
        brief: '四季汤水与它们的道理。',
        isGrowing: true,
        reads: 4471,
      },
    ],
    出门走走: [
      { title: '云桐散步地图', author: '江晚照', brief: '十二条能走完一集有声书的路线。', reads: 3095 },
    ],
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

export const bookCategoriesOf = kept((org: Org): BookCategory[] => {
  let books = 0
  let columns = 0
  const makeBook = ({ title, author, brief, isGrowing, reads }: BookSeed): Ebook => ({
    id: id(`ebook${org.ocode}`, ++books),
    title,
    author,
    brief,
    finish: isGrowing ? '0' : '1',
    readNum: reads,
    coverImgUrl: picture('book', title, author),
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

export const ebooksOf = (org: Org) =>
  bookCategoriesOf(org).flatMap(({ columns }) => columns.flatMap(({ matEbookVOList }) => matEbookVOList))
