/*
 * Invents reviews for each product and takes new ones from users. The invented ones depend on the
 * product's name and the position in the list, so they come out the same each time. commentsOf
 * keeps one array per product, and comment adds to the front of that same array, where
 * hasCommented then finds the author.
 */
import { hash } from '../lib/hash'
import { kept } from '../lib/state'
import { id } from './ids'
import { portrait, type User } from './people'
import { learners } from './people/learners'
import type { Product } from './products'
import { moment, now } from './time'

export interface Comment {
  /** Only if the author is a user of the demo. */
  userId?: string
  commenter: string
  stuPhoto: string
  rate: number
  createTime: string
  content: string
}

const BEGINNINGS = [
  '夜班回来听了两节，',
  '孩子睡了才有空学，',
  '零基础报的名，',
  '第二次考了，',
  '室友推荐来的，',
  '通勤路上听完一轮，',
  '工作五年又拿起书，',
  '听完试听课当晚就报了，',
]
const MIDDLES = [
  '老师把最绕的地方讲成了故事，',
  '讲义排得很清楚，打印出来直接能用，',
  '每节课后面的题都踩在考点上，',
  '直播错过了，回放第二天一早就有，',
  '学服每晚九点提醒打卡，',
  '错题会自己回来找我，',
  '语速刚好，不用开倍速，',
]
const ENDS = [
  '模考比上个月高了 31 分。',
  '终于敢说自己学会了。',
  '希望再多几节病例分析。',
  '已经拉同事一起学了。',
  '考完回来再写一次。',
  '就是晚课对早班的人不太友好。',
]
const REMARKS = [
  '值',
  '讲得真细，连护士长都来问我要笔记。',
  '第三章有一处字幕错了，反馈后当天就改了，好评。',
  '说实话前两节有点慢，建议从第三节开始听，后面越来越快，到了冲刺阶段每一分钟都是干货：先做题、再讲、再做一遍，一个半小时下来手心都是汗，但是第二天还记得住。',
]

function write({ name: product, commentedBy = [] }: Product, at: number): Comment {
  const seed = `${product}${at}`
  const author = learners.findIndex((learner) => learner.name === commentedBy[at - 1])
  // Without a named author at this position, findIndex gives -1 and the hash picks a learner for
  // the name and photo. userId then stays undefined, so hasCommented doesn't count the review as
  // that learner's own.
  const { name, nickName, sex } = learners[author < 0 ? hash(seed, learners.length) : author]
  const pick = (texts: string[], part: string) => texts[hash(seed + part, texts.length)]
  // Positions 4, 13, 22 and so on get a single remark instead of three joined parts.
  const isShort = at % 9 === 4
  return {
    userId: author < 0 ? undefined : id('user', author + 1),
    commenter: nickName,
    stuPhoto: portrait({ name, sex }),
    rate: 5 - Math.floor(hash(`${seed}rate`, 10) / 7),
    createTime: moment(-at, `${String(7 + hash(seed, 15)).padStart(2, '0')}:${10 + hash(seed, 50)}`),
    content: isShort
      ? pick(REMARKS, 'remark')
      : pick(BEGINNINGS, 'begin') + pick(MIDDLES, 'middle') + pick(ENDS, 'end'),
  }
}

/** Buyers' reviews of a product, newest first. */
export const commentsOf = kept((product: Product): Comment[] =>
  Array.from({ length: product.comments ?? hash(product.name, 17) }, (_, at) => write(product, at + 1)),
)

export const hasCommented = (user: User, product: Product) =>
  commentsOf(product).some(({ userId }) => userId === user.id)

export function comment(user: User, product: Product, rate: number, content: string): void {
  commentsOf(product).unshift({
    userId: user.id,
    commenter: user.nickName,
    stuPhoto: user.photo,
    rate,
    createTime: now(),
    content,
  })
}
