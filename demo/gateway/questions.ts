/** Questions to the teachers. Learners ask them on the school's website, see ./schoolSite. */
import { type Call, gateway, paged } from '../lib/gateway'
import { kept } from '../lib/state'
import { boardsOf, questionSubjectsOf } from '../school/boards'
import type { User } from '../school/people'
import { isAnswered, type Question, questionRecord, questionsOf } from './questions/records'

const MOST_SEARCHES = 10

/**
 * The handlers below change this array in place and count on getting the same one back for the
 * same user.
 */
const searchesOf = kept((_user: User): string[] => [])

function questionAsked({ org, params, body, fail }: Call): Question {
  // The detail route carries the id in its path; the like and save requests send it as quesId in
  // the body.
  const wanted = params.id ?? body.quesId
  return questionsOf(org).find(({ id }) => id === wanted) ?? fail(0, '这个问题已经删除')
}

/** Filters questions by field of study, subject and search text. */
const fitting =
  ({ query }: Call) =>
  ({ subject, text }: Question) =>
    (!query.sid || subject?.sid === query.sid) &&
    (!query.subjectId || subject?.id === query.subjectId) &&
    (!query.comment || text.toLowerCase().includes(query.comment.toLowerCase()))

/**
 * Filters before paging, so that the page is cut from the matches alone, and converts just the
 * records on that page for the user who asks.
 */
function pageOf(call: Call, questions: Question[]) {
  const page = paged(questions.filter(fitting(call)), call.query)
  return { ...page, records: page.records.map((question) => questionRecord(question, call.user)) }
}

/**
 * Sorts the hottest first, one like weighing as much as five views: 421 views and 88 likes make
 * 861, ahead of 342 views and 57 likes with 627.
 */
const byHeat = (a: Question, b: Question) => b.watched + 5 * b.liked - (a.watched + 5 * a.liked)

export default gateway({
  getStudentQuestionList: (call) => {
    const questions = questionsOf(call.org)
    // toSorted returns a copy. Sorting in place would disturb the kept list, whose newest-first
    // order the normal view shows.
    return pageOf(call, call.query.hotFlag === 'true' ? questions.toSorted(byHeat) : questions)
  },
  'getStudentQuestion/:id': (call) => {
    const question = questionAsked(call)
    // The record is built before the count goes up, so a reader sees the number of earlier views:
    // 18 on the first visit, 19 on the next.
    const record = questionRecord(question, call.user)
    question.watched += 1
    return record
  },
  getPageCollectMe: (call) =>
    pageOf(
      call,
      questionsOf(call.org).filter(({ collectedBy }) => collectedBy.has(call.user)),
    ),
  getpageMe: (call) =>
    pageOf(
      call,
      questionsOf(call.org).filter(
        (question) => question.by === call.user && isAnswered(question) === (call.query.resolve === '1'),
      ),
    ),

  studentQuestionZan: (call) => {
    questionAsked(call).likedBy.add(call.user)
    return null
  },
  studentQuestionDeleteZan: (call) => {
    questionAsked(call).likedBy.delete(call.user)
    return null
  },
  studentQuestionCollect: (call) => {
    const { collectedBy } = questionAsked(call)
    // Works as a toggle: delete returns false if the user hadn't saved the question, and only then
    // is the user added.
    if (!collectedBy.delete(call.user)) collectedBy.add(call.user)
    return null
  },

  getSubjects: ({ org }) =>
    Object.fromEntries(boardsOf(org).map((board) => [board.id, questionSubjectsOf(board)])),
  getSubjectBySids: (call) => {
    const sids = call.json<string[]>()
    // The result follows the order of the school's boards, not that of the ids sent, and ids that
    // match no board are ignored.
    return boardsOf(call.org)
      .filter(({ id }) => sids.includes(id))
      .flatMap(questionSubjectsOf)
  },

  studentQuestionSearchHistoryList: ({ user }) => searchesOf(user),
  studentQuestionSearchHistory: ({ user, body }) => {
    const searches = searchesOf(user)
    const others = searches.filter((word) => word !== body.searchWord)
    // Replaces the contents of the same array, latest word first. Searching for c in [a, b, c]
    // gives [c, a, b] without a duplicate; an eleventh word pushes out the oldest.
    searches.splice(0, searches.length, ...[body.searchWord, ...others].slice(0, MOST_SEARCHES))
    return searches
  },
  deleteStudentQuestionSearchHistory: ({ user }) => {
    // Setting the length empties the kept array itself; assigning a new array to a variable would
    // leave the history in place.
    searchesOf(user).length = 0
    return null
  },
})
