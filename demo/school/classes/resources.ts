/*
 * Gives a lesson its exams and its list of resources. The exams must be made and stored on the
 * lesson first, because the homework resource is built from them. Ids come from the lesson's id
 * and a position, so a link to a resource can be written before the resource itself exists.
 */
import { flag } from '../../../src/kernel_module/utils/util/flag'
import { picture } from '../../static/pictures'
import { id } from '../ids'
import { day } from '../time'
import type { Lesson, LessonExam, Resource, ResourceSeed } from './types'

/** The lesson's topic: its name up to the first colon or comma. */
const topicOf = ({ name }: Lesson) => name.split(/[：:，]/)[0]

/**
 * Numbers start at 1: a count of 6 gives files ending in `-1.png` to `-6.png`.
 */
const slides = (title: string, count: number) =>
  Array.from({ length: count }, (_, at) => `/data/img/slide/${encodeURIComponent(title)}-${at + 1}.png`)

/**
 * Keep the order: `usualMaterial` takes the second exam as the homework. Both exams share one
 * `knowId`.
 */
export function makeExams(lesson: Lesson): LessonExam[] {
  const knowId = id(`know${lesson.id}`, 1)
  return [
    { title: `${topicOf(lesson)} · 随堂十题`, examType: '2' },
    { title: `${topicOf(lesson)} · 课后巩固`, examType: '3' },
  ].map((exam, at) => ({ id: id(`exam${lesson.id}`, at + 1), ...exam, knowId }))
}

/** What every lesson has: a handout, slides and homework. */
function usualMaterial(lesson: Lesson): ResourceSeed[] {
  const topic = topicOf(lesson)
  // While `lesson.exams` is still empty, `homework` is undefined and reading its id below throws.
  const [, homework] = lesson.exams
  return [
    {
      resType: 'doc',
      title: `${topic}讲义`,
      name: `${topic}讲义（可下载）`,
      link: `/cdn/data/doc/${resourceId(lesson, 0)}.o`,
      files: slides(topic, 6),
    },
    { resType: 'attach', title: `${topic}课件.pdf`, files: [`/data/file/${encodeURIComponent(topic)}.pdf`] },
    {
      resType: 'exam',
      id: homework.id,
      title: homework.title,
      type: 1,
      done: flag(false),
      testTime: 20,
      examType: homework.examType,
    },
  ]
}

/**
 * The handout's link uses position 0, so the handout must stay first in the list for the link to
 * carry its own id.
 */
const resourceId = (lesson: Lesson, at: number) => id(`resource${lesson.id}`, at + 1)

/**
 * Defaults come before the seed, so what a seed sets wins: the homework keeps its exam's id, and
 * the handout its longer name. Further material goes after the usual three and so starts at number
 * 4, leaving their ids unchanged.
 */
export const makeResources = (lesson: Lesson, more: ResourceSeed[] = []): Resource[] =>
  [...usualMaterial(lesson), ...more].map((seed, at) => ({
    id: resourceId(lesson, at),
    name: seed.title,
    link: '',
    url: '',
    files: [],
    ...seed,
  }))

/** One resource of each kind that a lesson can have. */
export const allKinds = ({ activityId, isOnline, pushType }: Lesson): ResourceSeed[] => [
  { resType: 'doc', title: '本章知识清单', files: slides('本章知识清单', 3) },
  { resType: 'doc', title: '三基训练手册', files: slides('三基训练手册', 200) },
  { resType: 'exam', title: '课前摸底', type: 0, done: flag(true), testTime: 0, examType: '1' },
  { resType: 'attach', title: '补充阅读（整理中）' },
  { resType: 'audio', title: '通勤路上听重点' },
  { resType: 'video', title: '下一讲：课程预告', activityId, isOnLine: flag(isOnline), pushType },
  { resType: 'video', title: '操作示范短片' },
  {
    resType: 'topic',
    title: '你在病房里遇到过哪些意外？',
    publishDate: day(-3),
    commentNum: 28,
    zanNum: 116,
  },
  { resType: 'ebook', title: '随书手册', url: '/cdn/data/file/随书手册.pdf' },
  { resType: 'interview', title: '情景问答：病人拒绝输液', type: 0 },
  { resType: 'interview', title: '情景问答：家属着急了', type: 1 },
  { resType: 'knowRemark', title: '05:30 重点：三查八对', timeTo: 330 },
  { resType: 'sand', title: '病房布置沙盘', url: 'h5/sand/ward?from=lesson' },
  {
    resType: 'web',
    title: '护理学名词检索',
    url: 'h5/dictionary?from=lesson',
    resIcon: picture('tile', '名词检索'),
  },
]
