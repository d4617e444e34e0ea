import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { day } from '../../school/time'
import { picture } from '../../static/pictures'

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
] as const

interface DocumentSeed {
  title: string
  group: (typeof DOCUMENT_GROUPS)[number]
  daysAgo: number
  downloads: number
  reads: number
}

const seeds: DocumentSeed[] = [
  { title: '护理岗位简历模板（三套）', group: '简历模板', daysAgo: 1, downloads: 1820, reads: 6204 },
  { title: '护士面试高频 60 问', group: '面试题库', daysAgo: 2, downloads: 2391, reads: 8812 },
  { title: '护士资格考试大纲对照表', group: '考试大纲', daysAgo: 3, downloads: 988, reads: 3190 },
  { title: '静脉输液操作流程图', group: '操作规范', daysAgo: 5, downloads: 1475, reads: 4022 },
  { title: '教师资格面试试讲教案 20 篇', group: '教案范例', daysAgo: 6, downloads: 1204, reads: 3977 },
  { title: '内科护理思维导图全册', group: '思维导图', daysAgo: 8, downloads: 3310, reads: 9140 },
  { title: '劳动合同签订前检查清单', group: '合同范本', daysAgo: 10, downloads: 612, reads: 1805 },
  { title: '排班表与值班交接表', group: '表格工具', daysAgo: 12, downloads: 870, reads: 2260 },
  { title: '执业药师继续教育办法解读', group: '政策文件', daysAgo: 15, downloads: 341, reads: 1122 },
  { title: '幼儿园一日活动记录表', group: '表格工具', daysAgo: 18, downloads: 529, reads: 1490 },
  { title: '无菌技术评分标准', group: '操作规范', daysAgo: 22, downloads: 1163, reads: 3085 },
  { title: '应届生自我介绍范例', group: '面试题库', daysAgo: 27, downloads: 1946, reads: 5573 },
]

export const documentsOf = kept((org: Org): LibraryDocument[] =>
  seeds.map(({ title, group, daysAgo, downloads, reads }, at) => ({
    id: id(`document${org.ocode}`, at + 1),
    title,
    group,
    cover: picture('document', group, title),
    createTime: day(-daysAgo, '10:20'),
    downloadNum: downloads,
    watchNum: reads,
    score: (at * 7) % 12,
  })),
)
