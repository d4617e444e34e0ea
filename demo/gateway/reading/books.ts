/*
 * Builds a school's library as a tree of categories, columns and books, with the chapters and
 * sections of each book cut from its marked-up text. bookCategoriesOf creates the whole tree in
 * one pass and keeps it; the column and book lists are flattened from that tree, so they share its
 * objects. Ids come from counters that run through the pass, which makes them depend on the order
 * of the shelves. The text of a section is stored apart from it, under the section's id.
 */
import type { EbookSection } from '../../../src/kernel_module/api/paths'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { picture } from '../../static/pictures'
import { bookTexts } from './bookTexts'

/**
 * Makes the optional fields mandatory, so contentOf has to fill in each one.
 */
type Section = Required<EbookSection>

export interface Ebook {
  id: string
  title: string
  brief: string
  author: string
  coverImgUrl: string
  /** "1": complete, "0": more chapters will follow. */
  finish: string
  readNum: number
  likeNum: number
  tagTitles?: string[]
  isFree: boolean
  columnId: string
  /**
   * A section carries its chapter's id and title as well, so it can be shown without looking up
   * the chapter.
   */
  chapters: { title: string; sections: Section[] }[]
  /** Paragraphs by section id. */
  manuscripts: Map<string, string[]>
}

interface BookSeed {
  /**
   * Must be a key of bookTexts, as contentOf looks up the text by it and can't go on without one.
   */
  title: string
  author: string
  brief: string
  /** More chapters will follow. */
  isGrowing?: true
  isFree?: true
  tags?: string[]
  reads: number
}

/** Categories with columns of books. */
const shelves: Record<string, Record<string, BookSeed[]>> = {
  专业: {
    护理手记: [
      {
        title: '病房里的第一年',
        author: '林小满',
        brief:
          '四十八个值班的夜晚，和一位新护士慢慢站稳的过程。从记住四十二张床的名字开始，到第一次自己带新同学：作者把口袋里的小纸条整理成书，读给每一个还在害怕夜班的人听。',
        tags: ['护理', '新人', '夜班'],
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
      { title: '老年护理一日', author: '温如初', brief: '从拉开窗帘，到说晚安。', reads: 5120 },
      { title: '社区药箱', author: '何青', brief: '把家里那只药箱，收拾得明明白白。', reads: 4388 },
      {
        title: '手术室外的植物',
        author: '周以宁',
        brief: '一盆薄荷，和等消息的人。',
        isGrowing: true,
        reads: 2016,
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
      {
        title: '三分钟自我介绍',
        author: '宋时微',
        brief: '让考官记住你，而不是记住你的紧张。',
        isFree: true,
        tags: ['面试'],
        reads: 5213,
      },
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
  books: Ebook[]
}

export interface BookCategory {
  id: string
  name: string
  columns: BookColumn[]
}

/** For the length of a recording: characters per second, and seconds of music before and after. */
const PACE = 2
const MUSIC = 30

/**
 * Outer blank space is cut off, but an empty line in the middle stays as an empty entry.
 */
const linesOf = (text: string) => text.trim().split('\n')

/** Splits a text at lines that begin with the mark. */
const partsOf = (text: string, mark: string) =>
  `\n${text.trim()}`
    .split(`\n${mark} `)
    .slice(1)
    .map((part) => {
      // The rest of the heading's line becomes the title, and all that follows is the body, which
      // may in turn be split by another mark.
      const [title, ...rest] = linesOf(part)
      return { title, text: rest.join('\n') }
    })

function contentOf(bookId: string, title: string): Pick<Ebook, 'chapters' | 'manuscripts'> {
  // Runs on across chapters: if the first chapter has three sections, the second begins with
  // number 4. Starting again in each chapter would repeat ids within the book.
  let sections = 0
  const manuscripts = new Map<string, string[]>()
  // A mark counts only with a space after it, so splitting at # leaves the ## lines whole for the
  // inner split. Text before the first mark is dropped.
  const chapters = partsOf(bookTexts[title], '#').map((chapter, at) => ({
    title: chapter.title,
    sections: partsOf(chapter.text, '##').map((section) => {
      // A section of 400 characters lasts 400 / 2 + 30 = 230 seconds. The number is also part of
      // the audio address, so longer text leads to another address.
      const duration = Math.round(section.text.length / PACE) + MUSIC
      // Raises the counter first; the audio address below uses the raised number and must stay
      // after this line.
      const sectionId = id(`section${bookId}`, ++sections)
      manuscripts.set(sectionId, linesOf(section.text))
      return {
        id: sectionId,
        chapterId: id(`chapter${bookId}`, at + 1),
        chapterTitle: chapter.title,
        title: section.title,
        duration,
        videoUrl: `/cdn/data/audio/${encodeURIComponent(`${title}${sections}`)}-${duration}s.mp3`,
        textUrl: `/cdn/data/books/${bookId}/${sectionId}.html`,
      }
    }),
  }))
  return { chapters, manuscripts }
}

/**
 * Both counters live outside the loops so that numbers are unique within the school. The first
 * column holds books 1 to 7, and the next one starts at 8. Adding a book in the middle renumbers
 * all that follow.
 */
export const bookCategoriesOf = kept((org: Org): BookCategory[] => {
  let books = 0
  let columns = 0
  const makeBook = (
    columnId: string,
    { title, author, brief, isGrowing, isFree, tags, reads }: BookSeed,
  ): Ebook => {
    const bookId = id(`ebook${org.ocode}`, ++books)
    // Likes are derived from the reads: 18260 / 14 rounds to 1304.
    return {
      id: bookId,
      title,
      author,
      brief,
      finish: isGrowing ? '0' : '1',
      readNum: reads,
      likeNum: Math.round(reads / 14),
      tagTitles: tags,
      isFree: !!isFree,
      columnId,
      coverImgUrl: picture('book', title, author),
      ...contentOf(bookId, title),
    }
  }
  return Object.entries(shelves).map(([name, ofCategory], at) => ({
    id: id(`bookCategory${org.ocode}`, at + 1),
    name,
    columns: Object.entries(ofCategory).map(([title, seeds]) => {
      // Needed before the books are made, because each book stores the id of its column.
      const columnId = id(`bookColumn${org.ocode}`, ++columns)
      return { id: columnId, title, books: seeds.map((seed) => makeBook(columnId, seed)) }
    }),
  }))
})

export const bookColumnsOf = (org: Org) => bookCategoriesOf(org).flatMap(({ columns }) => columns)
/**
 * Books come in the order in which they were numbered.
 */
export const ebooksOf = (org: Org) => bookColumnsOf(org).flatMap(({ books }) => books)

/** A book as lists show it. */
export const bookRow = ({ id, title, brief, author, coverImgUrl, finish, readNum }: Ebook) => ({
  id,
  title,
  brief,
  author,
  coverImgUrl,
  finish,
  readNum,
})
