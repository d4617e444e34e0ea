import type { ResourceRecord } from '../../../src/kernel_module/api/paths'
import { picture } from '../../static/pictures'
import type { Lesson } from '../classes'
import { id } from '../ids'
import { date } from '../time'

export interface Exam {
  id: string
  title: string
  /** A code of the dictionary "examType". */
  examType: string
  url: string
  knowId: string
}

/** A lesson's material, as the app reads it. */
export interface Resource extends ResourceRecord {
  id: string
  title: string
  name: string
  link: string
  url: string
  /** Addresses of a document's pages or of an attachment's file. */
  files: string[]
}

const slides = (title: string, count: number) =>
  Array.from({ length: count }, (_, at) => `/data/img/slide/${encodeURIComponent(title)}-${at + 1}.png`)

export function makeExams({ id: lessonId, name }: Lesson): Exam[] {
  const topic = name.split(/[：:，]/)[0]
  return [
    {
      id: id(`exam${lessonId}`, 1),
      title: `${topic} · 随堂十题`,
      examType: '2',
      url: '',
      knowId: id(`know${lessonId}`, 1),
    },
    {
      id: id(`exam${lessonId}`, 2),
      title: `${topic} · 课后巩固`,
      examType: '3',
      url: '',
      knowId: id(`know${lessonId}`, 1),
    },
  ]
}

/** Every lesson has its handout, its courseware and its homework; the first of a class has one of each kind. */
export function makeResources(lesson: Lesson, isFirst: boolean): Resource[] {
  const { id: lessonId, name } = lesson
  const topic = name.split(/[：:，]/)[0]
  const pages = slides(topic, 6)
  let count = 0
  const resource = (resType: string, title: string, more: Partial<Resource> = {}): Resource => ({
    id: id(`resource${lessonId}`, ++count),
    resType,
    title,
    name: title,
    link: '',
    url: '',
    files: [],
    ...more,
  })
  const handout = resource('doc', `${topic}讲义`, { name: `${topic}讲义（可下载）`, files: pages })
  handout.link = `/cdn/data/doc/${handout.id}.o`
  const [, homework] = makeExams(lesson)
  const usual = [
    handout,
    resource('attach', `${topic}课件.pdf`, { files: [`/data/file/${encodeURIComponent(topic)}.pdf`] }),
    {
      ...resource('exam', homework.title, { type: 1, done: false, testTime: 20, examType: '3' }),
      id: homework.id,
    },
  ]
  if (!isFirst) return usual
  return [
    ...usual,
    resource('doc', '本章知识清单', { files: pages.slice(0, 3) }),
    resource('exam', '课前摸底五题', { type: 0, done: true, testTime: 0, examType: '1' }),
    resource('attach', '补充阅读（整理中）'),
    resource('audio', '通勤路上听重点'),
    resource('video', '下一讲：课程预告', {
      activityId: lesson.activityId,
      isOnLine: lesson.isOnline,
      pushType: lesson.pushType,
    }),
    resource('video', '操作示范短片'),
    resource('topic', '你在病房里遇到过哪些意外？', { publishDate: date(-3), commentNum: 28, zanNum: 116 }),
    resource('ebook', '随书手册', { url: '/cdn/data/file/随书手册.pdf' }),
    resource('interview', '情景问答：病人拒绝输液', { type: 0 }),
    resource('interview', '情景问答：家属着急了', { type: 1 }),
    resource('knowRemark', '12:30 重点：三查八对', { timeTo: 750 }),
    resource('sand', '病房布置沙盘', { url: 'h5/sand/ward?from=lesson' }),
    resource('web', '护理学名词检索', {
      url: 'h5/dictionary?from=lesson',
      resIcon: picture('tile', '名词检索'),
    }),
  ]
}
