/** Courses for the school's own staff. */
import { gateway } from '../lib/gateway'
import { id } from '../school/ids'
import { picture } from '../static/pictures'

/**
 * Both the order here and the nesting matter: subject and column ids are made from positions that
 * start at 1.
 */
const subjects = [
  { name: '招生增长', columns: ['朋友圈文案', '活动策划', '试听课转化'] },
  { name: '教学服务', columns: ['学服话术', '家长沟通', '班级运营'] },
  { name: '团队管理', columns: ['新人带教', '周会模板'] },
].map((subject, at) => ({ id: id('academy', at + 1), ...subject }))

export default gateway({
  getClassifications: () => subjects.map(({ id, name }) => ({ id, name })),
  // Keyed by the subject ids that getClassifications returns. A column's id includes its
  // subject's, so the first columns of two subjects don't share one.
  getColumns: () =>
    Object.fromEntries(
      subjects.map(({ id: subjectId, columns }) => [
        subjectId,
        columns.map((name, at) => ({
          id: id(`column${subjectId}`, at + 1),
          name,
          imgUrl: picture('tile', name),
        })),
      ]),
    ),
})
