/** The messages in a live lesson's chat. */
import type { StoredChatMessage } from '../../../src/kernel_module/api/paths'
import { hash } from '../../lib/hash'
import { picture } from '../../static/pictures'
import type { Lesson } from '../classes'
import { id } from '../ids'
import type { User } from '../people'
import { productsOf } from '../products'
import type { Org } from '../orgs'
import { later, now } from '../time'

const KIND = { teacher: 0, text: 1, enter: 2, product: 6, picture: 7, voice: 8 }

/**
 * Learners' lines, picked in steps of three. As 25 isn't a multiple of 3, the steps reach every
 * line before one repeats; keep that in mind when adding or removing lines.
 */
export const said = [
  '晚上好[微笑]',
  '声音清楚吗？我这边有点小',
  '清楚的',
  '上节课的笔记整理好了，等下发群里',
  '老师，第二步能再讲一遍吗',
  '原来是先核对腕带，我一直记反了[汗]',
  '这句要背，划线了',
  '我们科室也是这么做的',
  '滴系数 15 和 20 怎么选？',
  '看输液器包装上写的',
  '懂了[拇指]',
  '这题去年考过类似的',
  '可以倍速回放吗',
  '课后看回放就能倍速',
  '老师讲得好细[鼓掌]',
  '口诀记下来了',
  '病人不肯说名字怎么办',
  '看腕带，再问家属',
  '我选 B',
  '我也选 B',
  '为什么不是 C？',
  '因为还没有复述医嘱呀',
  '今天的作业什么时候截止',
  '周日晚上',
  '谢谢老师，下课啦[鲜花]',
]
const teacherSaid = [
  '大家先看屏幕上的三步',
  '想不起来的同学，回到讲义第 2 页',
  '好问题，我们等下用例题说',
  '这里常考，课后巩固里还会练到',
]

const wave = (name: string) => `/cdn/data/audio/${encodeURIComponent(name)}.mp3`

const COUNT = 56
/** Minutes between two messages. */
const PAUSE = 0.5

/** Four pages of messages, of all kinds, up to now or to the lesson's end. */
export function lessonTalk(org: Org, lesson: Lesson, learners: readonly User[]): StoredChatMessage[] {
  const { startTime, endTime } = lesson.slot()
  // Without learners there would be nobody to pick as a sender below, and before the start there
  // is nothing to show.
  if (!learners.length || now() < startTime) return []
  const end = now() < endTime ? now() : endTime
  const { teacher } = lesson.course
  const product = productsOf(org)[0]
  // Keyed by position in the chat. An entry here also makes the teacher the sender, and its fields
  // replace the generated ones because it is spread last. Keys must stay below `COUNT` to appear.
  const extras: Record<number, Partial<StoredChatMessage>> = {
    12: {
      sysType: KIND.picture,
      messBody: JSON.stringify({ url: picture('slide', '板书-1'), w: 1000, h: 1400 }),
    },
    24: { sysType: KIND.voice, messBody: JSON.stringify({ url: wave('答疑'), duration: '12"' }) },
    36: {
      sysType: KIND.product,
      messBody: product?.id,
      product: product && { id: product.id, name: product.name, coverImgUrl: product.cover },
    },
  }
  // Times count back from `end`: the first message is 56 * 0.5 = 28 minutes before it, the last
  // half a minute.
  return Array.from({ length: COUNT }, (_, at) => {
    const isTeacher = !!extras[at] || at % 14 === 7
    const by = learners[hash(`${lesson.id} ${at}`, learners.length)]
    // Position 35 is a multiple of 5 but also the teacher's turn, and the teacher's turn wins.
    const isEntry = !isTeacher && at % 5 === 0
    return {
      id: id(`said${lesson.id}`, at + 1),
      sendTime: later(end, (at - COUNT) * PAUSE),
      fromId: isTeacher ? teacher.id : by.id,
      fromName: isTeacher ? `${teacher.name}老师` : by.nickName,
      fromPhoto: isTeacher ? teacher.photo : by.photo,
      sysType: isTeacher ? KIND.teacher : isEntry ? KIND.enter : KIND.text,
      messBody: isTeacher
        ? teacherSaid[Math.floor(at / 14) % teacherSaid.length]
        : isEntry
          ? '进来了'
          : said[(at * 3 + hash(lesson.id, said.length)) % said.length],
      ...extras[at],
    }
  })
}
