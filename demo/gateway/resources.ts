/** Packages of learning material that users own independently of their classes. */
import { gateway, raw } from '../lib/gateway'
import { id } from '../school/ids'
import { picture } from '../static/pictures'

/**
 * These three makers are callbacks for `map`: the position in the list becomes part of the id.
 */
const file = (title: string, at: number) => ({
  id: id(title, at + 1),
  title,
  url: `/cdn/data/file/${encodeURIComponent(title)}.pdf`,
})
const exam = (title: string, at: number) => ({ id: id(title, at + 1), title, url: '/h5/daily-test' })
const video = (title: string, at: number) => ({
  id: id(title, at + 1),
  title,
  vid: id('packagevideo', at + 1),
})

/**
 * Ids follow the position, so a new package belongs at the end. Empty lists are spelt out because
 * the detail request reads all of them.
 */
const packages = [
  {
    name: '护考最后一周资料包',
    subTitle: '睡前翻一遍，比多熬一小时有用',
    docList: ['高频考点 100 条', '输液计算公式一页纸'].map(file),
    examList: ['最后一卷（专业实务）', '最后一卷（实践能力）'].map(exam),
    pdfList: ['历年真题答案速查'].map(file),
    videoList: ['考前一晚做什么', '机考界面走一遍'].map(video),
  },
  {
    name: '操作考核视频集',
    subTitle: '六项操作，一镜到底',
    docList: [],
    examList: [],
    pdfList: ['评分表'].map(file),
    videoList: ['无菌操作', '静脉输液', '心肺复苏'].map(video),
  },
  { name: '新大纲对照表', subTitle: '资料整理中', docList: [], examList: [], pdfList: [], videoList: [] },
].map((each, at) => ({ id: id('package', at + 1), cover: picture('cover', '资料', each.name), ...each }))

export default gateway({
  // Sends only what the overview needs; the contents follow with the detail request.
  MYRESOURCELIST: ({ user }) =>
    user.anonymous ? [] : packages.map(({ id, cover, name, subTitle }) => ({ id, cover, name, subTitle })),
  // The exams are copied before their address is completed. `packages` thus keeps the bare paths,
  // and each answer uses the host of its own request.
  RESOURCEDETAIL: ({ body, headers, fail }) => {
    const found = packages.find((one) => one.id === body.resourceId)
    if (!found) return fail(0, '资料不存在')
    const { docList, pdfList, videoList } = found
    // The app opens web pages only by their full address.
    const examList = found.examList.map((one) => ({ ...one, url: `http://${headers.host}${one.url}` }))
    return raw({ state: 1, data: { docList, examList, pdfList, videoList } })
  },
})
