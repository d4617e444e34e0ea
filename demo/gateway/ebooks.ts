/** Audiobooks, and the learners' bookshelves. */
import { flag } from '../../src/kernel_module/utils/util/flag'
import { type Call, gateway, paged, raw } from '../lib/gateway'
import { isRunning, membershipsOf } from '../school/memberships'
import { readingPlansOf } from '../school/membershipSales'
import { shown, today } from '../school/time'
import { picture } from '../static/pictures'
import { bookCategoriesOf, bookColumnsOf, bookRow, type Ebook, ebooksOf } from './reading/books'
import { keepPlace, readerOf } from './reading/readers'

/** How many books of each column the first page shows. */
const ON_SHOW = 4

/**
 * Shelf, visits and likes belong to a user within an org. Handlers change the returned object
 * itself, so it must be the same one on each request.
 */
const reader = ({ org, user }: Call) => readerOf(org)(user)

function bookAsked({ org, params, query, body, fail }: Call): Ebook {
  // The routes send the id in the path, the query or the body. The first one present wins, even if
  // no book has it.
  const wanted = params.id ?? query.ebookId ?? body.ebookId
  return ebooksOf(org).find(({ id }) => id === wanted) ?? fail(0, '这本书已下架')
}

/**
 * Keeps reading order: chapter by chapter, and the sections in order within each.
 */
const sectionsOf = ({ chapters }: Ebook) => chapters.flatMap(({ sections }) => sections)

/**
 * Minutes and seconds, rounded down. 125 becomes 02:05. Minutes don't roll over into hours, so
 * 3725 becomes 62:05.
 */
const clock = (seconds: number) =>
  [seconds / 60, seconds % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':')

/**
 * For each benefit: the title of its picture, the heading, and the line below it. The page's
 * number of benefits is the length of this list.
 */
const benefits = [
  ['听书', '全部好书', '不限次数'],
  ['文稿', '文稿阅读', '边听边看'],
  ['记住进度', '记住进度', '换手机接着听'],
  ['新书', '新书上架', '会员畅听'],
]

/**
 * Served by the last route, whose address `myMemberByTimeRead` sends as `brief`.
 */
const membershipText = `<h3>开通以后</h3>
<p>书架上的每一本书，从第一章到最后一章都可以听，也可以看文稿。</p>
<h3>怎么听</h3>
<p>点开一本书就能听；下次打开，从上次停下的地方接着听，换一部手机也一样。</p>
<h3>续费</h3>
<p>在有效期内续费，新的时间接在后面，一天也不会少。</p>`

export default gateway({
  getCardModuleClassificationListVo: ({ org }) => bookCategoriesOf(org).map(({ id, name }) => ({ id, name })),
  getComCardItemGroup: ({ org, query }) => {
    // An unknown category gives an empty page, not a failure.
    const columns = bookCategoriesOf(org).find(({ id }) => id === query.moduleId)?.columns ?? []
    return paged(
      columns.map(({ id, title, books }) => ({
        id,
        title,
        matEbookVOList: books.slice(0, ON_SHOW).map(bookRow),
      })),
      query,
    )
  },
  getEbookBanner: ({ org, query }) => {
    const at = bookCategoriesOf(org).findIndex(({ id }) => id === query.moduleId)
    // Categories take turns with two banners and one, each starting four books further on.
    // Category 0 shows books 0 and 1, category 1 only book 4, category 2 books 8 and 9.
    return ebooksOf(org)
      .slice(at * 4, at * 4 + 2 - (at % 2))
      .map(({ id, title }) => ({
        imgUrl: picture('banner', '听书', title),
        relation: id,
      }))
  },
  getWxappComCardItemGroupVo: ({ org, query, fail }) => {
    const { title, books } =
      bookColumnsOf(org).find(({ id }) => id === query.itemGroupId) ?? fail(0, '专栏已下架')
    // Small columns have no banner.
    return { title, commonBannerUrl: books.length > 2 ? picture('scenery', title) : undefined }
  },
  // Unlike the column's heading above, its list of books is empty, not a failure, when the column
  // is gone.
  getMatEbookVO: ({ org, query }) =>
    paged((bookColumnsOf(org).find(({ id }) => id === query.itemGroupId)?.books ?? []).map(bookRow), query),
  // Without a title, '' is contained in every title, so all books are listed.
  getMatEbookPageByTitle: ({ org, query }) =>
    paged(
      ebooksOf(org)
        .filter(({ title }) => title.includes(query.title ?? ''))
        .map(bookRow),
      query,
    ),

  getEbook: (call) => {
    const book = bookAsked(call)
    const { shelf, visits } = reader(call)
    // Compares objects, not ids, as the shelf and the likes do. A book never opened has no visit,
    // and then `sectionId` and `pastTimeStamp` are undefined.
    const visit = visits.find((one) => one.book === book)
    return {
      ...bookRow(book),
      likeNum: book.likeNum,
      commentNum: 0,
      tagTitles: book.tagTitles,
      free: flag(book.isFree),
      groupId: book.columnId,
      addBookrack: flag(shelf.includes(book)),
      sectionId: visit?.sectionId,
      pastTimeStamp: visit?.seconds,
      chapterVOS: book.chapters.map(({ title, sections }) => ({
        title,
        sectionVOS: sections,
      })),
    }
  },
  '/cdn/data/books/:id/:section': (call) => {
    const book = bookAsked(call)
    // The address ends in the section's id plus '.html', so the ending is added before comparing.
    const section = sectionsOf(book).find(({ id }) => `${id}.html` === call.params.section)
    const { id, title } = section ?? call.fail(0, '没有文稿')
    // Counts on a manuscript for each section; a section added without one would break the `map`
    // below.
    const paragraphs = book.manuscripts.get(id)!
    return raw(
      `<h3>${title}</h3>${paragraphs.map((text) => `<p>${text}</p>`).join('')}`,
      'text/html; charset=utf-8',
    )
  },
  // Other books from the same column, without the one being viewed. The limit of two applies
  // before paging, so later pages are empty then; an undefined end keeps the whole list.
  getColumnEbooks: ({ org, query }) =>
    paged(
      ebooksOf(org)
        .filter(({ id, columnId }) => columnId === query.groupId && id !== query.id)
        .map(bookRow)
        .slice(0, query.onlyTwo === '1' ? 2 : undefined),
      query,
    ),
  getEbookIsLike: (call) => flag(reader(call).liked.has(bookAsked(call))),
  setEbookLikeOrUnlike: (call) => {
    const { liked } = reader(call)
    const book = bookAsked(call)
    // `delete` tells whether the book was liked and removes it in one step. With 10 likes, a first
    // call returns 11 and a second by the same user 10.
    if (liked.delete(book)) return --book.likeNum
    liked.add(book)
    return ++book.likeNum
  },
  updateReadNum: (call) => {
    // Counts calls, not readers, so the same user can raise it repeatedly.
    bookAsked(call).readNum++
    return null
  },

  matEbookStuBookrack: (call) =>
    paged(
      reader(call).shelf.map(({ id, title, coverImgUrl }) => ({ id, title, coverImgUrl })),
      call.query,
    ),
  'addStuBookrack/:id': (call) => {
    const { shelf } = reader(call)
    const book = bookAsked(call)
    // A book already on the shelf keeps its place; a new one goes to the front.
    if (!shelf.includes(book)) shelf.unshift(book)
    return null
  },
  'removeStuBookrack/:id': (call) => {
    const own = reader(call)
    const book = bookAsked(call)
    // The list is replaced, so it must be assigned on the reader. A destructured `shelf` would
    // change only the local variable.
    own.shelf = own.shelf.filter((one) => one !== book)
    return null
  },
  removeStuBookrack: (call) => {
    const own = reader(call)
    // The body is a list of objects with an id, while deleting history takes plain ids.
    const removed = new Set(call.json<{ id: string }[]>().map(({ id }) => id))
    own.shelf = own.shelf.filter(({ id }) => !removed.has(id))
    return null
  },

  'GET matEbookStuHistory': (call) =>
    paged(
      reader(call).visits.map(({ id, book, sectionId, seconds, time }) => {
        // The `!` rests on the POST handler below, which refuses a section that the book doesn't
        // have. Removing a section from a book would leave visits without a match.
        const section = sectionsOf(book).find((one) => one.id === sectionId)!
        return {
          id,
          ebookId: book.id,
          coverImgUrl: book.coverImgUrl,
          ebookTitle: book.title,
          chapterTitle: section.chapterTitle,
          pastTime: clock(seconds),
          videoTime: clock(section.duration),
          isToday: flag(time.startsWith(today())),
        }
      }),
      call.query,
    ),
  'POST matEbookStuHistory': (call) => {
    const book = bookAsked(call)
    const { sectionId, pastTimeStamp } = call.body
    if (!sectionsOf(book).some(({ id }) => id === sectionId)) return call.fail(0, '这一节已下架')
    // A missing or unreadable position becomes 0, the start of the section.
    keepPlace(reader(call), book, sectionId, Number(pastTimeStamp) || 0)
    return null
  },
  matEbookStuHistoryDelete: (call) => {
    const own = reader(call)
    // These are ids of visits, not of books.
    const removed = new Set(call.json<string[]>())
    own.visits = own.visits.filter(({ id }) => !removed.has(id))
    return null
  },

  myMemberByTimeRead: ({ org, user }) => {
    // The expiry time below is sent only while the membership runs, so a lapsed one looks the same
    // as none.
    const { reading } = membershipsOf(user)
    return {
      memberJurisdictionNum: benefits.length,
      voList: readingPlansOf(org).map(({ id, months, price, listPrice, dayPrice }) => ({
        id,
        dredgeDay: months,
        money: price,
        virtualMoney: listPrice,
        oneDayMoney: dayPrice,
      })),
      memberJurisdictionVos: benefits.map(([icon, total, subTotal]) => ({
        icon: picture('tile', icon),
        total,
        subTotal,
      })),
      expireTime: isRunning(reading) ? shown(reading.expireTime) : undefined,
      brief: '/cdn/data/books/membership.html',
    }
  },
  '/cdn/data/books/membership.html': () => raw(membershipText, 'text/html; charset=utf-8'),
})
