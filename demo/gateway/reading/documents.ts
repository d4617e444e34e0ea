/*
 * Turns a fixed table of seeds into the document records of an organisation. `documentsOf` walks
 * the table in order and uses each seed's position for the ids and the score, while the creation
 * time comes from an offset in days and the cover and file addresses from the title. `subjectsOf`
 * works the other way round: it takes finished records and finds out which subjects occur in them.
 * The unions derived from the constant lists tie seeds, records and subjects together at compile
 * time.
 */
import type { DocumentFile } from '../../../src/kernel_module/api/paths'
import { kept } from '../../lib/state'
import { id } from '../../school/ids'
import type { Org } from '../../school/orgs'
import { moment } from '../../school/time'
import { picture } from '../../static/pictures'

export interface LibraryDocument {
  id: string
  title: string
  group: string
  cover: string
  createTime: string
  downloadNum: number
  watchNum: number
  /** The number of good ratings, by which lists can be sorted. */
  score: number
  subject: Subject
  /** its description, one string per paragraph */
  text: string[]
  /** the number of pages in the preview */
  pages: number
  files: DocumentFile[]
}

/**
 * The position in this list becomes the subject's number in `subjectsOf`, so new subjects belong
 * at the end; an insertion would renumber those behind it.
 */
const SUBJECTS = ['护理', '教师', '药学', '求职'] as const
type Subject = (typeof SUBJECTS)[number]

/**
 * Numbers the subjects before filtering, so an id doesn't depend on which documents exist. If no
 * document were about '教师', '药学' would still get number 3, not 2. The result follows the order of
 * `SUBJECTS`, not that of the documents, and is empty for an empty list.
 */
export const subjectsOf = (documents: LibraryDocument[]) =>
  SUBJECTS.map((title, at) => ({ id: id('documentSubject', at + 1), title })).filter(({ title }) =>
    documents.some(({ subject }) => subject === title),
  )

/**
 * `as const` keeps the literal names, from which the seeds take their type: a misspelt group in a
 * seed doesn't compile.
 */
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

/**
 * What is written by hand for a document. Ids, score and addresses are left out because
 * `documentsOf` derives them, and the age is relative so that the dates move along with the clock.
 */
interface DocumentSeed {
  title: string
  group: (typeof DOCUMENT_GROUPS)[number]
  daysAgo: number
  downloads: number
  reads: number
  subject: Subject
  text: string[]
  pages: number
  /** the attachments' file extensions */
  files: string[]
}

/**
 * Sorted from newest to oldest. Moving or inserting a seed changes the ids and scores of those
 * after it. A text-only document has 0 pages and no files.
 */
const seeds: DocumentSeed[] = [
  {
    title: '护理岗位简历模板（三套）',
    group: '简历模板',
    daysAgo: 1,
    downloads: 1820,
    reads: 6204,
    subject: '求职',
    pages: 3,
    files: ['docx', 'pdf'],
    text: [
      '三套版式分别写给应届生、有一到三年经验的护士和准备转岗的人。',
      '每一栏旁边都有一句说明：护士长会先看哪里，哪些话可以删掉。先存成自己的文件，再往里填。',
    ],
  },
  {
    title: '护士面试高频 60 问',
    group: '面试题库',
    daysAgo: 2,
    downloads: 2391,
    reads: 8812,
    subject: '求职',
    pages: 6,
    files: ['pdf'],
    text: [
      '六十个问题按“操作、沟通、突发情况、个人经历”分成四组，每题给出回答的思路，不给标准答案。',
      '建议两个人一起练：一个问，一个答，每次十五分钟。',
    ],
  },
  {
    title: '护士资格考试大纲对照表',
    group: '考试大纲',
    daysAgo: 3,
    downloads: 988,
    reads: 3190,
    subject: '护理',
    pages: 2,
    files: ['xlsx', 'pdf'],
    text: [
      '左栏是去年的大纲，右栏是今年的，改动的地方已经标出来。',
      '先看标出的部分，再回到讲义里找对应的章节。',
    ],
  },
  {
    title: '静脉输液操作流程图',
    group: '操作规范',
    daysAgo: 5,
    downloads: 1475,
    reads: 4022,
    subject: '护理',
    pages: 1,
    files: ['pdf'],
    text: [
      '从核对医嘱到拔针后的观察，一共二十一步，排在一张纸上。',
      '打印成 A3 贴在操作台前，练习时由同伴照着图提醒。',
    ],
  },
  {
    title: '教师资格面试试讲教案 20 篇',
    group: '教案范例',
    daysAgo: 6,
    downloads: 1204,
    reads: 3977,
    subject: '教师',
    pages: 4,
    files: ['docx'],
    text: [
      '小学语文、数学各十篇，每篇都控制在十分钟以内。',
      '教案只是骨架：换成自己的提问和例子，讲出来才会自然。',
    ],
  },
  {
    title: '内科护理思维导图全册',
    group: '思维导图',
    daysAgo: 8,
    downloads: 3310,
    reads: 9140,
    subject: '护理',
    pages: 6,
    files: ['pdf', 'ppt'],
    text: [
      '呼吸、循环、消化、泌尿、血液、内分泌六个系统，各一张导图。',
      '合上书，在白纸上默画一遍，再和原图对照。',
    ],
  },
  {
    title: '劳动合同签订前检查清单',
    group: '合同范本',
    daysAgo: 10,
    downloads: 612,
    reads: 1805,
    subject: '求职',
    pages: 2,
    files: ['docx', 'pdf', 'xlsx'],
    text: [
      '签字之前，花五分钟逐条对照：试用期多久，夜班补贴怎么算，辞职要提前几天。',
      '清单里打问号的三条，最好当面问清楚并写进合同。',
    ],
  },
  {
    title: '排班表与值班交接表',
    group: '表格工具',
    daysAgo: 12,
    downloads: 870,
    reads: 2260,
    subject: '护理',
    pages: 2,
    files: ['xlsx'],
    text: [
      '两张可以直接使用的表格，人数和班次改一处，其余会跟着变。',
      '交接表按“病人、药品、器械、待办”排列。',
    ],
  },
  {
    title: '执业药师继续教育办法解读',
    group: '政策文件',
    daysAgo: 15,
    downloads: 341,
    reads: 1122,
    subject: '药学',
    pages: 0,
    files: [],
    text: [
      '学分怎么算，哪些课程可以折抵，漏了一年怎么补。全文只有文字，读完大约四分钟。',
      '政策以当地主管部门公布的为准。',
    ],
  },
  {
    title: '幼儿园一日活动记录表',
    group: '表格工具',
    daysAgo: 18,
    downloads: 529,
    reads: 1490,
    subject: '教师',
    pages: 1,
    files: ['docx', 'xlsx'],
    text: [
      '入园、晨间、户外、午睡、离园，五段时间各留三行。',
      '记录孩子说过的话，比记录“表现良好”有用得多。',
    ],
  },
  {
    title: '无菌技术评分标准',
    group: '操作规范',
    daysAgo: 22,
    downloads: 1163,
    reads: 3085,
    subject: '护理',
    pages: 2,
    files: ['pdf'],
    text: ['满分一百分，扣分最多的三处用红字标出：跨越无菌区、手低于腰部、未注明开启时间。'],
  },
  {
    title: '应届生自我介绍范例',
    group: '面试题库',
    daysAgo: 27,
    downloads: 1946,
    reads: 5573,
    subject: '求职',
    pages: 2,
    files: ['docx'],
    text: ['一分钟、两分钟、三分钟三个版本。', '先录下自己的声音听一遍，再决定删掉哪一句。'],
  },
]

/**
 * The score only has to look unsorted: 7 and 12 have no common factor, so the twelve positions
 * give 0, 7, 2, 9, 4, 11 and so on without a repeat, and a thirteenth would start again at 0. File
 * ids contain the document's position as well as the file's, which keeps the first files of two
 * documents apart. `text` is passed on without a copy, so records of different organisations share
 * the seed's array.
 */
export const documentsOf = kept((org: Org): LibraryDocument[] =>
  seeds.map(({ title, group, subject, daysAgo, downloads, reads, text, pages, files }, at) => ({
    id: id(`document${org.ocode}`, at + 1),
    title,
    group,
    cover: picture('document', group, title),
    createTime: moment(-daysAgo, '10:20'),
    downloadNum: downloads,
    watchNum: reads,
    score: (at * 7) % 12,
    subject,
    text,
    pages,
    files: files.map((fileExt, place) => ({
      id: id(`file${org.ocode}${at}`, place + 1),
      fileName: `${title}.${fileExt}`,
      fileExt,
      fileUrl: `/cdn/data/file/${encodeURIComponent(title)}.${fileExt}`,
    })),
  })),
)
