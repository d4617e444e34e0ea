/** Interview questions of plan classes, and the learners' answers. */
import dayjs from 'dayjs'
import { kept } from '../../lib/state'
import type { PlanClass } from '../../school/classes'
import { id } from '../../school/ids'
import type { User } from '../../school/people'
import { moment, now } from '../../school/time'

export interface Interview {
  id: string
  title: string
  /** How many learners have answered before the demo started. */
  attended: number
}

/** Questions by the plan class's name. */
const titles: Record<string, string[]> = {
  '护士资格全程班（晚课）': [
    '请用一分钟介绍自己，并说说为什么选择护理',
    '病人拒绝抽血，说昨天已经抽过了，你怎么办？',
    '夜班只有你一人，两位病人同时按铃，先去哪边？',
    '发现同事给药前没有核对腕带，你会怎么说？',
    '家属在走廊里大声指责你，你如何回应？',
    '谈谈你对“以病人为中心”的理解',
    '输液时病人突然胸闷、咳嗽，你最先做什么？',
    '带教老师的操作和教材不一样，听谁的？',
    '如何向一位听力不好的老人解释术前禁食？',
    '你犯过的最大的一次错误是什么？学到了什么？',
    '科室安排你参加操作比赛，但你正在准备考试',
    '请为刚入院的病人做一次入院宣教',
    '三年后的你在做什么？',
  ],
  省考笔试协议班: [
    '群众反映办事要跑三个窗口，你会怎么解决？',
    '领导交办的两件急事撞在一起，怎么安排？',
    '谈谈你对“把小事做好”的看法',
    '社区要办一场防诈骗宣传，请你来组织',
    '同事总把工作推给你，你怎么和他沟通？',
    '一位老人坚持要用现金缴费，系统却不支持',
    '请对“网红打卡点扰民”谈谈你的看法',
    '调研时村民不愿意开口，你怎么办？',
    '材料里有一处数据错误，但已经发出去了',
    '用“灯、路、人”讲一个一分钟的故事',
    '新来的同事学历比你高，你如何与他共事？',
  ],
}

/**
 * A class name without an entry in titles gives an empty list. Ids count from 1, and attended
 * falls by 5 per question: 86, 81, 76, down to 26 for the thirteenth. A list of more than 18
 * questions would go below zero.
 */
export const interviewsOf = kept(({ id: planId, name }: PlanClass): Interview[] =>
  (titles[name] ?? []).map((title, at) => ({
    id: id(`interview${planId}`, at + 1),
    title,
    attended: 86 - at * 5,
  })),
)

interface Answer {
  text: string
  /** Visible from `at` on. Missing while the teacher hasn't reviewed the answer. */
  review?: { at: string; text: string }
}

/**
 * Taken by position, so the first two titles must stay in front or the prepared answers move to
 * other questions.
 */
const [introduction, refusal] = titles['护士资格全程班（晚课）']

/**
 * Keyed by the learner's name. The inner pairs are title and answer, ready for the Map
 * constructor.
 */
const given: Record<string, [title: string, answer: Answer][]> = {
  林知夏: [
    [
      introduction,
      {
        text: '老师好，我叫林知夏。外婆住院时，一位护士每次进门都先喊她的名字，我想成为那样的人。',
        review: { at: moment(-2, '09:12'), text: '开头很打动人。再补一句你为此做了什么准备，就完整了。' },
      },
    ],
    [refusal, { text: '先道歉，再查看昨天的医嘱，告诉他今天查的是另一项，问他愿不愿意换一只手。' }],
  ],
}

/**
 * Learners without prepared answers start with an empty Map. answer writes into this Map and
 * answerTo reads it, so both need the same instance for a user.
 */
const answersOf = kept(({ stuName }: User) => new Map(given[stuName]))
/**
 * Compares times as text, which follows time order only while both sides use the same zero-padded
 * layout.
 */
const reviewNow = ({ review }: Answer) => (review && review.at <= now() ? review.text : undefined)

/**
 * Looks answers up by title, not id, so questions with equal titles share one answer. The review
 * stays undefined until its time has come.
 */
export const answerTo = ({ title }: Interview, user: User) => {
  const answer = answersOf(user).get(title)
  return answer && { text: answer.text, review: reviewNow(answer) }
}

/** "": not answered, "0": answered, "1": reviewed. */
export function stateFor(interview: Interview, user: User): '' | '0' | '1' {
  const answer = answerTo(interview, user)
  if (!answer) return ''
  return answer.review ? '1' : '0'
}

const REVIEWED_AFTER = 10

/**
 * Answering again replaces the earlier answer and its review. The new review is stored at once but
 * dated 10 seconds ahead: for an answer at 10:00:00, stateFor gives "0" until 10:00:10, then "1".
 * A text of exactly 60 characters already gets the second remark.
 */
export function answer({ title }: Interview, user: User, text: string): void {
  const at = dayjs(now()).add(REVIEWED_AFTER, 'second').format('YYYY-MM-DD HH:mm:ss')
  const length =
    text.length < 60 ? '可以再展开一些，举一个你亲身经历的例子。' : '结构清楚，注意把时间控制在三分钟内。'
  answersOf(user).set(title, { text, review: { at, text: `先说结论，再说理由，这个顺序很好。${length}` } })
}
