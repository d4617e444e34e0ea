/** The fields of study, and the categories below them in the app's side lists. */
import { gateway } from '../lib/gateway'
import { type Board, boardsOf } from '../school/boards'
import { id } from '../school/ids'
import type { Org } from '../school/orgs'
import { articleCardsOf } from './reading/articles'

const boardNames = ({ org }: { org: Org }) => boardsOf(org).map(({ id, name }) => ({ id, sname: name, name }))

/**
 * The board's id is part of the items' ids, so items at the same position in two boards differ.
 */
const courseItems = ({ id: sid, name }: Board) =>
  ['直播课', '题库', '资料'].map((kind, at) => ({
    id: id(`boardItem${sid}`, at + 1),
    title: name + kind,
    sid,
  }))

export default gateway({
  getModelList: boardNames,
  getModuleClassificationList: boardNames,
  changeModel: ({ body, user }) => {
    user.sid = body.sid
    return null
  },
  // The app gets the items of the school's boards at once, keyed by board id.
  getOrgCourseItemsBySids: ({ org }) =>
    Object.fromEntries(boardsOf(org).map((board) => [board.id, courseItems(board)])),
  getOrgCardItemsBySids: ({ org }) => articleCardsOf(org),
  getSubjectTypeListBySids: ({ org }) => {
    const boards = boardsOf(org)
    // The code joins the positions of board and level: the second board's first level is "10", its
    // second "11".
    const subjectsOf = ({ name }: Board, at: number) =>
      ['入门', '进阶'].map((level, count) => ({ dictCode: `${at}${count}`, dictName: name + level }))
    // The preselected subject is the first level of the first board, with code "00". Passing 0
    // gives it the same code as in the list below. The school needs at least one board.
    const [last] = subjectsOf(boards[0], 0)
    return {
      lastSid: boards[0].id,
      lastSubjectType: last.dictCode,
      lastSubjectTypeName: last.dictName,
      list: Object.fromEntries(boards.map((board, at) => [board.id, [{ subList: subjectsOf(board, at) }]])),
    }
  },
})
